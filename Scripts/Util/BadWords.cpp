#include "Util/ZintUtils.Text.h"

#include <algorithm>

// Words that a name on the leaderboard must not contain, with their usual disguises. A name is refused when it holds one of these
// anywhere, so words that hide in innocent ones (basement, Saturday, Yamashita) are left out.
// clang-format off
constexpr std::string_view Words[] = {
    "1488", "69ing", "a55hole", "analsex", "apartheid", "apeshit", "arschloch", "arsehole", "arsewipe", "ass-fucker", "assbag",
    "assclown", "assface", "asshat", "asshole", "assholes", "asslick", "assraper", "asswipe", "b00b", "b00bs", "b1tch",
    "ballsack", "ballsucker", "bastard", "bastardo", "bastards", "batshit", "beaner", "bestiality", "biatch", "bigboner",
    "bigcock", "bigdick", "bigtits", "bitch", "bitchass", "bitches", "bitching", "bitchy", "bl0wjob", "blow-job", "blowjob",
    "blowjobs", "bollocks", "bollox", "boobie", "boobies", "boobjob", "boobs", "bukkake", "bulls**t", "bullshit", "bumhole",
    "buttfuck", "buttfucker", "butthole", "buttplug", "buttslut", "c-u-n-t", "c0ck", "cabronazo", "chingada", "chingatumadre",
    "chinkface", "clitlicker", "clitoris", "clusterfuck", "cockblock", "cockface", "cockhead", "cocklover", "cockslut",
    "cocksuck", "cocksucker", "cocksucking", "coglione", "cojones", "coksucker", "conasse", "condom", "connard", "connasse",
    "coochie", "crackwhore", "creampie", "cumbucket", "cumdump", "cumdumpster", "cumface", "cumshot", "cumslut", "cunilingus",
    "cunnilingus", "cunt", "cuntface", "cunts", "cykablyat", "d1ck", "damnit", "dickbag", "dickbrain", "dickcheese", "dickface",
    "dickhead", "dickless", "dickpic", "dicksucker", "dickwad", "dickweed", "dildohead", "dildos", "dipshit", "dogfuck",
    "doggystyle", "dogshit", "dominatrix", "douchebag", "douchebags", "dumbass", "dumbfuck", "dumshit", "eatshit", "ejaculate",
    "ejaculation", "enculer", "enculetoi", "erotic", "f-u-c-k", "f4nny", "fagbag", "faggot", "faggots", "fags", "fannyfuck",
    "fatass", "fatfuck", "fckyou", "fcuk", "felatio", "fellatio", "femdom", "fingerbang", "fingerfuck", "fistfuck", "fisting",
    "fotze", "fuck", "fucka", "fuckass", "fuckbag", "fuckboy", "fucked", "fucker", "fuckers", "fuckface", "fuckhead", "fucking",
    "fucknut", "fuckoff", "fucks", "fucktard", "fuckup", "fuckwit", "fuker", "fuking", "fukyou", "fuqyou", "gangbang",
    "gaylord", "gilipollas", "gloryhole", "goatse", "gobshite", "goddamn", "gookface", "handjob", "hardcoresex", "headjob",
    "heilhitler", "hentai", "hijaputa", "hijodeputa", "hitler", "holyshit", "horseshit", "humping", "hurensohn", "incest",
    "jackass", "jackoff", "jerk-off", "jerkass", "jerkoff", "jizz", "jizzed", "joder", "kuntface", "kurwa", "lesbo", "m0f0",
    "masochist", "masturbate", "masturbating", "masturbation", "merdoso", "mierda", "milfhunter", "mofoker", "molest",
    "molester", "mothafucka", "motherfuck", "motherfucker", "motherfuckers", "motherfucking", "muffdiver", "mutherfucker",
    "n1gga", "n1gger", "nazisalute", "necrophilia", "neonazi", "nicetits", "nigga", "niggas", "nigger", "niggers", "nignog",
    "nipple", "nipples", "nutsack", "nympho", "nymphomaniac", "orgasm", "orgasms", "p0rn", "paedophile", "peckerhead",
    "pedophile", "pedophilia", "pendejo", "penis", "penises", "pervert", "phuck", "phukyou", "pimmel", "pincheputo", "pissed",
    "pissface", "pissflaps", "pisshead", "pissoff", "pizda", "poontang", "poopface", "pornhub", "porno", "pornography",
    "pornos", "pornstar", "prickface", "pricks", "prostitute", "pube", "pubes", "pubic", "pussies", "pussy", "pussylicker",
    "putain", "putamadre", "putas", "puttana", "queef", "r4pe", "raped", "rapeyou", "raping", "rapist", "rectum", "reetard",
    "retard", "retarded", "rimjob", "s-h-i-t", "sadist", "satanist", "scheisse", "schlampe", "schlong", "schwanzlutscher",
    "scrotum", "sexist", "sexo", "sexual", "sexy", "sh1t", "shagger", "shagging", "sharmuta", "shemale", "shitass", "shitbag",
    "shitbrain", "shitdick", "shitface", "shithead", "shithole", "shitlord", "shitshow", "shitstorm", "shitter", "shitting",
    "shitty", "siegheil", "skankwhore", "slutbag", "slutface", "slutty", "smalldick", "smegma", "smutty", "sodomite",
    "sodomize", "sodomy", "spermbank", "spunk", "strapon", "strip-club", "stronzo", "suckcock", "suckmyballs", "suckmydick",
    "swastika", "t1ts", "testadicazzo", "testicle", "testicles", "threesome", "tinydick", "titfuck", "titties", "titty",
    "tosser", "towelhead", "tranny", "twatface", "twatty", "upskirt", "urethra", "vagina", "vibrator", "vulva", "wankbag",
    "wanker", "wankers", "wanking", "wankstain", "wetback", "whitepower", "whitetrash", "whore", "whorebag", "whoreface",
    "whores", "wichser", "wixer", "x-rated", "xrated", "xxxporn", "yiffy", "zoophile", "zoophilia",
};

// These hide in names of real people, so they count only when they are the whole name.
constexpr std::string_view WholeNames[] = {
    "69", "a55", "anal", "anus", "arse", "ass", "boner", "boob", "cabron", "cazzo", "chinga", "chink", "chode", "clit", "cocks",
    "cum", "cumming", "cyka", "dildo", "douche", "encule", "f4g", "fag", "fck", "fuk", "fuq", "gook", "hooker", "kike", "kkk",
    "kunt", "labia", "merda", "merde", "milf", "mofo", "nazi", "nazis", "orgies", "orgy", "pecker", "phuk", "pinche", "piss",
    "pisser", "poop", "porn", "prick", "puta", "puto", "rimming", "s3x", "salope", "schwanz", "sex", "shit", "shite", "shits",
    "skank", "slut", "sluts", "smut", "sodom", "sperm", "tits", "twat", "twats", "wank", "xxx", "zorra",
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
