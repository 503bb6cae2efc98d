/*
 * Catalan texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * "el" already stands before {date}, so the date must come without an article.
 */
export default {
	trialEnds: "La teva prova de Klipora acaba el {date}",
	week: "A partir de llavors el teu pla costa {price} per setmana.",
	month: "A partir de llavors el teu pla costa {price} al mes.",
	year: "A partir de llavors el teu pla costa {price} a l’any.",
	withoutMoney: "Després el teu pla continua. Aquest servidor no cobra res.",
	wayOut:
		"Si no ho vols, cancel·la’l abans. Trobaràs el teu pla a la configuració:",
	credits: "{count} crèdits",
	back: "Pots tancar aquesta pàgina i continuar a Klipora.",
} satisfies StoreTexts;
