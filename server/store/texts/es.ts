/*
 * Spanish texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They say "tú". "el" already stands before {date}, so the date comes without an article.
 */
export default {
	trialEnds: "Tu prueba de Klipora termina el {date}",
	week: "A partir de entonces, tu plan costará {price} a la semana.",
	month: "A partir de entonces, tu plan costará {price} al mes.",
	year: "A partir de entonces, tu plan costará {price} al año.",
	withoutMoney: "Después tu plan continúa. Este servidor no cobra nada.",
	wayOut:
		"Si no lo quieres, cancélalo antes. Encontrarás tu plan en los ajustes:",
	credits: "{count} créditos",
	back: "Puedes cerrar esta página y seguir en Klipora.",
} satisfies StoreTexts;
