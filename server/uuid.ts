/** An id that an app has made, as a part of a pattern for paths and addresses. */
export const uuid = String.raw`[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}`;
