export const effects = [];
