export const longestMessage = 2000;
/** Of what the app has noted, the newest lines. */
export const longestLog = 25_000;
