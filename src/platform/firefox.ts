/** For sentences about what only Firefox does or lacks; what can be tried out is tried out. */
export const isFirefox = (): boolean => /Firefox\//.test(navigator.userAgent);
