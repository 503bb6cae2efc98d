import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Vaša skúšobná verzia Klipora sa končí {date}",
	week: "Potom váš plán stojí {price} týždenne.",
	month: "Potom váš plán stojí {price} mesačne.",
	year: "Potom váš plán stojí {price} ročne.",
	withoutMoney: "Váš plán potom pokračuje. Tento server zaň neberie peniaze.",
	wayOut:
		"Ak to nechcete, zrušte ho predtým. Svoj plán nájdete v nastaveniach:",
	credits: "Kredity: {count}",
	back: "Túto stránku môžete zavrieť a pokračovať v aplikácii Klipora.",
} satisfies StoreTexts;
