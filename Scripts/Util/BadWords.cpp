#include "Util/ZintUtils.Text.h"

// Words that a name on the leaderboard must not contain, with their usual disguises. A name is refused when it holds one of these
// anywhere, so words that hide in innocent ones (basement, Saturday) are left out.
// clang-format off
constexpr std::string_view Words[] = {
    "1488", "69", "a55", "a55hole", "analsex", "apartheid", "arschloch", "arsehole", "arsewipe", "ass-fucker", "assbag",
    "assclown", "assface", "asshat", "asshole", "assholes", "asslick", "asswipe", "b00b", "b00bs", "b1tch", "ballsack",
    "ballsucker", "bastard", "bastardo", "bastards", "beaner", "bestiality", "biatch", "bigcock", "bigtits", "bitch",
    "bitchass", "bitches", "bitching", "bitchy", "bl0wjob", "blow-job", "blowjob", "blowjobs", "bollocks", "bollox", "boner",
    "boob", "boobie", "boobies", "boobs", "bukkake", "bulls**t", "bullshit", "bumhole", "buttfuck", "buttfucker", "butthole",
    "buttplug", "buttslut", "c-u-n-t", "c0ck", "cabron", "cazzo", "chinga", "chingada", "chink", "chode", "clit", "clitoris",
    "clusterfuck", "cockblock", "cockface", "cockhead", "cocks", "cockslut", "cocksuck", "cocksucker", "cocksucking",
    "coglione", "cojones", "coksucker", "conasse", "condom", "connard", "connasse", "coochie", "crackwhore", "creampie",
    "cumbucket", "cumdump", "cumface", "cumming", "cumshot", "cumslut", "cunilingus", "cunnilingus", "cunt", "cuntface",
    "cunts", "cyka", "d1ck", "damnit", "dickbag", "dickface", "dickhead", "dickless", "dickwad", "dickweed", "dildo", "dildos",
    "dipshit", "dogfuck", "doggystyle", "dominatrix", "douche", "douchebag", "dumbass", "dumbfuck", "dumshit", "ejaculate",
    "ejaculation", "encule", "enculer", "erotic", "f-u-c-k", "f4g", "f4nny", "fag", "faggot", "faggots", "fags", "fannyfuck",
    "fatass", "fatfuck", "fck", "fcuk", "felatio", "fellatio", "femdom", "fingerbang", "fingerfuck", "fistfuck", "fisting",
    "fotze", "fuck", "fucka", "fuckass", "fuckbag", "fuckboy", "fucked", "fucker", "fuckers", "fuckface", "fuckhead",
    "fucking", "fucknut", "fuckoff", "fucks", "fucktard", "fuckup", "fuckwit", "fuk", "fuker", "fuking", "fuq", "gangbang",
    "gaylord", "gilipollas", "gloryhole", "goatse", "goddamn", "gook", "handjob", "hardcoresex", "headjob", "heilhitler",
    "hentai", "hijaputa", "hijodeputa", "hitler", "hooker", "horseshit", "humping", "hurensohn", "incest", "jackass", "jackoff",
    "jerk-off", "jerkass", "jerkoff", "jizz", "jizzed", "joder", "kike", "kkk", "kunt", "kurwa", "labia", "lesbo", "m0f0",
    "masochist", "masturbate", "masturbating", "masturbation", "merda", "merde", "mierda", "milf", "mofo", "molest",
    "molester", "mothafucka", "motherfuck", "motherfucker", "motherfuckers", "motherfucking", "muffdiver", "mutherfucker",
    "n1gga", "n1gger", "nazi", "nazis", "necrophilia", "neonazi", "nigga", "niggas", "nigger", "niggers", "nignog", "nipple",
    "nipples", "nutsack", "nympho", "nymphomaniac", "orgasm", "orgasms", "orgy", "p0rn", "paedophile", "pecker", "pedophile",
    "pedophilia", "pendejo", "penis", "penises", "pervert", "phuck", "phuk", "pimmel", "pinche", "piss", "pissed", "pisser",
    "pissface", "pissoff", "pizda", "poontang", "poop", "porn", "pornhub", "porno", "pornography", "pornos", "prick", "pricks",
    "prostitute", "pube", "pubes", "pubic", "pussies", "pussy", "pussylicker", "putain", "putas", "puto", "puttana", "queef",
    "quim", "r4pe", "raped", "rapeyou", "raping", "rapist", "rectum", "reetard", "retard", "retarded", "rimjob", "rimming",
    "s-h-i-t", "s3x", "sadist", "salope", "satanist", "scheisse", "schlampe", "schlong", "schwanz", "scrotum", "sexist",
    "sexo", "sexual", "sexy", "sh1t", "shagger", "shagging", "sharmuta", "shemale", "shit", "shitass", "shitbag", "shitbrain",
    "shitdick", "shite", "shitface", "shithead", "shithole", "shiting", "shits", "shitter", "shitting", "shitty", "skank",
    "slut", "slutbag", "sluts", "slutty", "smegma", "smut", "sodom", "sodomize", "sodomy", "sperm", "spunk", "strapon",
    "strip-club", "stronzo", "suckmyballs", "suckmydick", "swastika", "t1ts", "testicle", "testicles", "threesome", "titfuck",
    "tits", "titties", "titty", "tosser", "towelhead", "tranny", "twat", "twats", "twatty", "upskirt", "urethra", "vagina",
    "vibrator", "vulva", "wank", "wanker", "wankers", "wanking", "wetback", "whitepower", "whore", "whorebag", "whoreface",
    "whores", "wichser", "wixer", "x-rated", "xrated", "xxx", "yiffy", "zoophile", "zoophilia", "zorra",
};
// clang-format on

std::span<const std::string_view> ZintUtils::BadWords()
{
    return Words;
}
