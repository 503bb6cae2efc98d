import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "เข้าสู่ระบบ Klipora",
	verifyEmail: "ยินดีต้อนรับสู่ Klipora",
	resetPassword: "รหัสผ่าน Klipora ใหม่ของคุณ",
	code: "พิมพ์รหัสนี้ในที่ที่คุณขออีเมลฉบับนี้:",
	link: "หรือเปิดลิงก์นี้ที่นั่น:",
	note: "ทั้งสองอย่างใช้ได้ครั้งเดียวภายในหนึ่งชั่วโมง อย่าบอกรหัสกับใคร หากคุณไม่ได้ขออีเมลนี้ ไม่ต้องสนใจ",
} satisfies MailTexts;
