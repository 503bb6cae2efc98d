/** Files arrive in parts of this size, the last one smaller. No S3 store takes less than 5 MB. */
export const partSize = 8 * 2 ** 20;

export const largestUpload = 4 * 2 ** 30;
