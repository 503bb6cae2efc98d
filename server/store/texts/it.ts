/*
 * Italian texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They say "tu". "il" already stands before {date}, so the date comes without an article.
 */
export default {
	trialEnds: "La tua prova di Klipora termina il {date}",
	week: "Da quel momento il tuo piano costa {price} a settimana.",
	month: "Da quel momento il tuo piano costa {price} al mese.",
	year: "Da quel momento il tuo piano costa {price} all’anno.",
	withoutMoney: "Poi il tuo piano continua. Questo server non addebita nulla.",
	wayOut:
		"Se non lo vuoi, disdici prima. Trovi il tuo piano nelle impostazioni:",
	credits: "{count} crediti",
	back: "Puoi chiudere questa pagina e continuare su Klipora.",
} satisfies StoreTexts;
