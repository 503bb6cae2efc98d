import { Notifier } from "../../platform/notifier.ts";

/** Tells of each photo or film that the user has got as a file, or has shared. */
export const resultsGiven = new Notifier();
