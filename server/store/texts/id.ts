import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Uji coba Klipora Anda berakhir pada {date}",
	week: "Setelah itu paket Anda seharga {price} per minggu.",
	month: "Setelah itu paket Anda seharga {price} per bulan.",
	year: "Setelah itu paket Anda seharga {price} per tahun.",
	withoutMoney:
		"Setelah itu paket Anda berlanjut. Server ini tidak memungut biaya.",
	wayOut:
		"Jika tidak menginginkannya, batalkan sebelum itu. Paket Anda ada di pengaturan:",
	credits: "{count} kredit",
	back: "Anda dapat menutup halaman ini dan melanjutkan di Klipora.",
} satisfies StoreTexts;
