/*
 * Thai texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * Sentences end without a full stop here; a space parts the two in withoutMoney.
 */
export default {
	trialEnds: "ช่วงทดลองใช้ Klipora ของคุณสิ้นสุดวันที่ {date}",
	week: "หลังจากนั้นแพ็กเกจของคุณมีราคา {price} ต่อสัปดาห์",
	month: "หลังจากนั้นแพ็กเกจของคุณมีราคา {price} ต่อเดือน",
	year: "หลังจากนั้นแพ็กเกจของคุณมีราคา {price} ต่อปี",
	withoutMoney: "หลังจากนั้นแพ็กเกจของคุณจะดำเนินต่อไป เซิร์ฟเวอร์นี้ไม่เก็บเงิน",
	wayOut: "หากคุณไม่ต้องการ โปรดยกเลิกก่อนถึงวันนั้น คุณจะพบแพ็กเกจในการตั้งค่า:",
	credits: "{count} เครดิต",
	back: "คุณปิดหน้านี้แล้วไปต่อใน Klipora ได้เลย",
} satisfies StoreTexts;
