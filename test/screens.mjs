/*
 * Takes a picture of every screen of the app, for whoever translates or looks at it:
 *
 *   node test/screens.mjs --language de --theme light --size 844x390 --text 130
 *   node test/screens.mjs --only store     the screens of one room, or those with this in their names
 *   node test/screens.mjs --list           what there is
 *
 * Without options: English, dark, 390x844, texts at 100 %. `--to` names another folder for the
 * pictures, `--built` one with the built app, which is built anew otherwise.
 */
import { ensurePackages, run } from "../scripts/install.mjs";
import { ensureTestPrograms } from "../scripts/programs.mjs";

await ensurePackages();
await ensureTestPrograms();
await run("node", ["test/walk/main.mjs", ...process.argv.slice(2)]);
