/** The jobs that a screen waits for, or has the result of: nobody else has to tell of them. */
export const awaitedJobs = new Set<string>();
