/*
 * Japanese texts about trials, plans and credits, found through the folder's glob.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * Particles touch {date} directly, without spaces.
 */
export default {
	trialEnds: "Kliporaの無料お試しは{date}に終了します",
	week: "その後、プランの料金は週{price}です。",
	month: "その後、プランの料金は月{price}です。",
	year: "その後、プランの料金は年{price}です。",
	withoutMoney: "その後もプランは続きます。このサーバーは料金を請求しません。",
	wayOut:
		"継続を希望しない場合は、それまでに解約してください。プランは設定で確認できます：",
	credits: "{count}クレジット",
	back: "このページを閉じて、Kliporaで続けられます。",
} satisfies StoreTexts;
