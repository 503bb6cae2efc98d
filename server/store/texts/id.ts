/*
 * Indonesian texts about trials, plans and credits, found through the folder's glob by their
 * default export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They use the informal "kamu" and "-mu"; a new sentence should keep to that.
 */
export default {
	trialEnds: "Uji coba Klipora-mu berakhir pada {date}",
	week: "Setelah itu harga paketmu {price} per minggu.",
	month: "Setelah itu harga paketmu {price} per bulan.",
	year: "Setelah itu harga paketmu {price} per tahun.",
	withoutMoney:
		"Setelah itu paketmu berlanjut. Server ini tidak memungut biaya.",
	wayOut:
		"Jika kamu tidak mau, batalkan sebelum itu. Paketmu ada di pengaturan:",
	credits: "{count} kredit",
	back: "Kamu bisa menutup halaman ini dan lanjut di Klipora.",
} satisfies StoreTexts;
