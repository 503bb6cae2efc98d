// Lexend draws Latin letters only. These files hold Greek, Cyrillic, Arabic,
// Hebrew, Devanagari and Thai; a browser fetches one when a page shows such a
// letter. Chinese, Japanese and Korean come from the device itself.
import "@fontsource-variable/noto-sans/wght.css";
import "@fontsource-variable/noto-sans-arabic/wght.css";
import "@fontsource-variable/noto-sans-hebrew/wght.css";
import "@fontsource-variable/noto-sans-devanagari/wght.css";
import "@fontsource-variable/noto-sans-thai/wght.css";
