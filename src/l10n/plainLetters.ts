/** For searches: neither capitals nor accents matter. */
export const plainLetters = (text: string): string =>
	text
		.toLowerCase()
		.normalize("NFD")
		.replace(/\p{Diacritic}/gu, "");
