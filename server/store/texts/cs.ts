import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Vaše zkušební doba Klipora končí {date}",
	week: "Poté váš tarif stojí {price} týdně.",
	month: "Poté váš tarif stojí {price} měsíčně.",
	year: "Poté váš tarif stojí {price} ročně.",
	withoutMoney: "Váš tarif pak pokračuje. Tento server za něj nic neúčtuje.",
	wayOut:
		"Pokud to nechcete, zrušte ho předtím. Svůj tarif najdete v nastavení:",
	credits: "Kredity: {count}",
	back: "Tuto stránku můžete zavřít a pokračovat v aplikaci Klipora.",
} satisfies StoreTexts;
