/*
 * Texts in traditional Chinese about trials, plans and credits, found through the folder's glob.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * No space follows {date}.
 */
export default {
	trialEnds: "你的 Klipora 試用將於 {date}結束",
	week: "此後你的方案價格為每週 {price}。",
	month: "此後你的方案價格為每月 {price}。",
	year: "此後你的方案價格為每年 {price}。",
	withoutMoney: "此後你的方案會繼續。此伺服器不收取費用。",
	wayOut: "如果你不想繼續，請在此之前取消。你可以在設定中找到你的方案：",
	credits: "{count} 點數",
	back: "你可以關閉此頁面，回到 Klipora 繼續。",
} satisfies StoreTexts;
