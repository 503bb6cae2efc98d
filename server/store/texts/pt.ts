/*
 * Portuguese texts about trials, plans and credits, found through the folder's glob by their
 * default export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They say "você" in its Brazilian manner; "em" already stands before {date}.
 */
export default {
	trialEnds: "Seu teste do Klipora termina em {date}",
	week: "A partir daí, seu plano custa {price} por semana.",
	month: "A partir daí, seu plano custa {price} por mês.",
	year: "A partir daí, seu plano custa {price} por ano.",
	withoutMoney:
		"Depois disso, seu plano continua. Este servidor não cobra nada por ele.",
	wayOut:
		"Se não quiser isso, cancele antes. Você encontra seu plano nas configurações:",
	credits: "{count} créditos",
	back: "Você pode fechar esta página e continuar no Klipora.",
} satisfies StoreTexts;
