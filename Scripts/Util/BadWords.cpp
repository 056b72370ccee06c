#include "Util/ZintUtils.Text.h"

#include <algorithm>

// Words that a name on the leaderboard must not contain, with their usual disguises. A name is refused when it holds one of these
// anywhere, so words that hide in innocent ones (basement, Saturday, Yamashita) are left out.
// clang-format off
constexpr std::string_view Words[] = {
    "1488", "69ing", "a55", "a55hole", "analsex", "apartheid", "arschloch", "arsehole", "arsewipe", "ass-fucker", "assbag",
    "assclown", "assface", "asshat", "asshole", "assholes", "asslick", "asswipe", "b00b", "b00bs", "b1tch", "ballsack",
    "ballsucker", "bastard", "bastardo", "bastards", "beaner", "bestiality", "biatch", "bigcock", "bigtits", "bitch",
    "bitchass", "bitches", "bitching", "bitchy", "bl0wjob", "blow-job", "blowjob", "blowjobs", "bollocks", "bollox", "boner",
    "boobie", "boobies", "boobjob", "boobs", "bukkake", "bulls**t", "bullshit", "bumhole", "buttfuck", "buttfucker", "butthole",
    "buttplug", "buttslut", "c-u-n-t", "c0ck", "cabron", "cazzo", "chinga", "chingada", "chink", "chode", "clitlicker",
    "clitoris", "clusterfuck", "cockblock", "cockface", "cockhead", "cockslut", "cocksuck", "cocksucker", "cocksucking",
    "coglione", "cojones", "coksucker", "conasse", "condom", "connard", "connasse", "coochie", "crackwhore", "creampie",
    "cumbucket", "cumdump", "cumdumpster", "cumface", "cumshot", "cumslut", "cunilingus", "cunnilingus", "cunt", "cuntface",
    "cunts", "cyka", "d1ck", "damnit", "dickbag", "dickcheese", "dickface", "dickhead", "dickless", "dickwad", "dickweed",
    "dildo", "dildos", "dipshit", "dogfuck", "doggystyle", "dominatrix", "douchebag", "douchebags", "dumbass", "dumbfuck",
    "dumshit", "eatshit", "ejaculate", "ejaculation", "encule", "enculer", "erotic", "f-u-c-k", "f4g", "f4nny", "fagbag",
    "faggot", "faggots", "fags", "fannyfuck", "fatass", "fatfuck", "fck", "fcuk", "felatio", "fellatio", "femdom", "fingerbang",
    "fingerfuck", "fistfuck", "fisting", "fotze", "fuck", "fucka", "fuckass", "fuckbag", "fuckboy", "fucked", "fucker",
    "fuckers", "fuckface", "fuckhead", "fucking", "fucknut", "fuckoff", "fucks", "fucktard", "fuckup", "fuckwit", "fuker",
    "fuking", "fukyou", "fuqyou", "gangbang", "gaylord", "gilipollas", "gloryhole", "goatse", "goddamn", "gook", "handjob",
    "hardcoresex", "headjob", "heilhitler", "hentai", "hijaputa", "hijodeputa", "hitler", "holyshit", "horseshit", "humping",
    "hurensohn", "incest", "jackass", "jackoff", "jerk-off", "jerkass", "jerkoff", "jizz", "jizzed", "joder", "kkk", "kuntface",
    "kurwa", "labia", "lesbo", "m0f0", "masochist", "masturbate", "masturbating", "masturbation", "merde", "merdoso", "mierda",
    "milfhunter", "mofoker", "molest", "molester", "mothafucka", "motherfuck", "motherfucker", "motherfuckers", "motherfucking",
    "muffdiver", "mutherfucker", "n1gga", "n1gger", "nazisalute", "necrophilia", "neonazi", "nigga", "niggas", "nigger",
    "niggers", "nignog", "nipple", "nipples", "nutsack", "nympho", "nymphomaniac", "orgasm", "orgasms", "orgies", "p0rn",
    "paedophile", "peckerhead", "pedophile", "pedophilia", "pendejo", "penis", "penises", "pervert", "phuck", "phukyou",
    "pimmel", "pinche", "piss", "pissed", "pisser", "pissface", "pissoff", "pizda", "poontang", "poop", "pornhub", "porno",
    "pornography", "pornos", "pornstar", "prickface", "pricks", "prostitute", "pube", "pubes", "pubic", "pussies", "pussy",
    "pussylicker", "putain", "putamadre", "putas", "puttana", "queef", "r4pe", "raped", "rapeyou", "raping", "rapist", "rectum",
    "reetard", "retard", "retarded", "rimjob", "rimming", "s-h-i-t", "s3x", "sadist", "salope", "satanist", "scheisse",
    "schlampe", "schlong", "schwanz", "scrotum", "sexist", "sexo", "sexual", "sexy", "sh1t", "shagger", "shagging", "sharmuta",
    "shemale", "shitass", "shitbag", "shitbrain", "shitdick", "shite", "shitface", "shithead", "shithole", "shiting", "shitter",
    "shitting", "shitty", "siegheil", "skank", "slut", "slutbag", "sluts", "slutty", "smegma", "smutty", "sodom", "sodomize",
    "sodomy", "sperm", "spunk", "strapon", "strip-club", "stronzo", "suckcock", "suckmyballs", "suckmydick", "swastika", "t1ts",
    "testicle", "testicles", "threesome", "titfuck", "tits", "titties", "titty", "tosser", "towelhead", "tranny", "twat",
    "twats", "twatty", "upskirt", "urethra", "vagina", "vibrator", "vulva", "wankbag", "wanker", "wankers", "wanking",
    "wankstain", "wetback", "whitepower", "whitetrash", "whore", "whorebag", "whoreface", "whores", "wichser", "wixer",
    "x-rated", "xrated", "xxx", "yiffy", "zoophile", "zoophilia", "zorra",
};

// These hide in names of real people, so they count only when they are the whole name.
constexpr std::string_view WholeNames[] = {
    "69", "boob", "clit", "cocks", "cumming", "douche", "fag", "fuk", "fuq", "hooker", "kike", "kunt", "merda", "milf", "mofo",
    "nazi", "nazis", "orgy", "pecker", "phuk", "porn", "prick", "puto", "quim", "shit", "shits", "smut", "wank",
};
// clang-format on

std::span<const std::string_view> ZintUtils::BadWords()
{
    return Words;
}

bool ZintUtils::HasBadWord(std::string_view key)
{
    const auto isInside = [&](std::string_view word) { return key.find(word) != key.npos; };
    return std::ranges::count(WholeNames, key) || std::ranges::any_of(Words, isInside);
}
