/*
 * Polish texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The credits are a label with the number after it, so the noun needn't follow the number.
 */
export default {
	trialEnds: "Twój okres próbny w aplikacji Klipora kończy się {date}",
	week: "Potem Twój plan kosztuje {price} tygodniowo.",
	month: "Potem Twój plan kosztuje {price} miesięcznie.",
	year: "Potem Twój plan kosztuje {price} rocznie.",
	withoutMoney:
		"Potem Twój plan trwa dalej. Ten serwer nie pobiera za niego opłat.",
	wayOut:
		"Jeśli tego nie chcesz, zrezygnuj wcześniej. Swój plan znajdziesz w ustawieniach:",
	credits: "Kredyty: {count}",
	back: "Możesz zamknąć tę stronę i wrócić do aplikacji Klipora.",
} satisfies StoreTexts;
