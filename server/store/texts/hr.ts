/*
 * Croatian texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They address one person informally. The credits are a label with the number after it, so the
 * noun needn't follow the number.
 */
export default {
	trialEnds: "Tvoje probno razdoblje za Klipora završava {date}",
	week: "Nakon toga tvoja pretplata stoji {price} tjedno.",
	month: "Nakon toga tvoja pretplata stoji {price} mjesečno.",
	year: "Nakon toga tvoja pretplata stoji {price} godišnje.",
	withoutMoney:
		"Tvoja se pretplata zatim nastavlja. Ovaj poslužitelj za nju ne naplaćuje ništa.",
	wayOut:
		"Ako to ne želiš, otkaži je prije toga. Svoju pretplatu nalaziš u postavkama:",
	credits: "Krediti: {count}",
	back: "Možeš zatvoriti ovu stranicu i nastaviti u aplikaciji Klipora.",
} satisfies StoreTexts;
