/*
 * Texts in simplified Chinese about trials, plans and credits, found through the folder's glob.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * No space follows {date}.
 */
export default {
	trialEnds: "你的 Klipora 试用将于 {date}结束",
	week: "此后你的套餐价格为每周 {price}。",
	month: "此后你的套餐价格为每月 {price}。",
	year: "此后你的套餐价格为每年 {price}。",
	withoutMoney: "此后你的套餐会继续。此服务器不收取费用。",
	wayOut: "如果你不想继续，请在此之前取消。你可以在设置中找到你的套餐：",
	credits: "{count} 积分",
	back: "你可以关闭此页面，回到 Klipora 继续。",
} satisfies StoreTexts;
