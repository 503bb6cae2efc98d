import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "O seu teste do Klipora termina em {date}",
	week: "A partir daí o seu plano custa {price} por semana.",
	month: "A partir daí o seu plano custa {price} por mês.",
	year: "A partir daí o seu plano custa {price} por ano.",
	withoutMoney:
		"Depois o seu plano continua. Este servidor não cobra nada por ele.",
	wayOut:
		"Se não quiser, cancele antes disso. Encontra o seu plano nas definições:",
	credits: "{count} créditos",
	back: "Pode fechar esta página e continuar no Klipora.",
} satisfies StoreTexts;
