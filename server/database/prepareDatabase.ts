// Run while the app is being built: the first start takes as long without a database.
import { readSettings } from "../settings.ts";
import { openDatabase } from "./database.ts";

const { close } = await openDatabase(readSettings());
await close();
process.exit();
