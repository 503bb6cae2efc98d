/** Reaches one of the app's files; fails when it is missing. */
export type OpenFile = (path: string) => Promise<File>;
