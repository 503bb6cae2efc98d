import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Tvoje probno razdoblje za Klipora završava {date}",
	week: "Nakon toga tvoj plan košta {price} tjedno.",
	month: "Nakon toga tvoj plan košta {price} mjesečno.",
	year: "Nakon toga tvoj plan košta {price} godišnje.",
	withoutMoney:
		"Tvoj se plan zatim nastavlja. Ovaj poslužitelj za njega ne naplaćuje ništa.",
	wayOut: "Ako to ne želiš, otkaži prije toga. Svoj plan nalaziš u postavkama:",
	credits: "Krediti: {count}",
	back: "Možeš zatvoriti ovu stranicu i nastaviti u Klipori.",
} satisfies StoreTexts;
