/*
 * Dutch texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They say "je". "op" already stands before {date}, so only the date is filled in.
 */
export default {
	trialEnds: "Je proefperiode van Klipora eindigt op {date}",
	week: "Daarna kost je abonnement {price} per week.",
	month: "Daarna kost je abonnement {price} per maand.",
	year: "Daarna kost je abonnement {price} per jaar.",
	withoutMoney:
		"Je abonnement loopt daarna door. Deze server vraagt er geen geld voor.",
	wayOut:
		"Als je dat niet wilt, zeg dan voor die tijd op. Je vindt je abonnement in de instellingen:",
	credits: "{count} credits",
	back: "Je kunt deze pagina sluiten en verdergaan in Klipora.",
} satisfies StoreTexts;
