/** Models film no more at once. */
export const longestAskedSec = 8;
