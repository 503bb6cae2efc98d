/*
 * Malay texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They use the polite "anda", unlike the Indonesian ones, which say "kamu".
 */
export default {
	trialEnds: "Percubaan Klipora anda tamat pada {date}",
	week: "Selepas itu pelan anda berharga {price} seminggu.",
	month: "Selepas itu pelan anda berharga {price} sebulan.",
	year: "Selepas itu pelan anda berharga {price} setahun.",
	withoutMoney:
		"Pelan anda kemudian diteruskan. Pelayan ini tidak mengambil bayaran.",
	wayOut:
		"Jika anda tidak mahu, batalkan sebelum itu. Pelan anda ada dalam tetapan:",
	credits: "{count} kredit",
	back: "Anda boleh menutup halaman ini dan meneruskan di Klipora.",
} satisfies StoreTexts;
