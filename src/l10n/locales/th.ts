import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "คลิปที่คุณเลือกสั้นกว่า {seconds} วินาที",
	followersCount: "ผู้ติดตาม {followers} คน",
	freeCreditsGranted:
		"{credits} เครดิตฟรีอยู่ในบัญชีของคุณแล้ว ใช้กับฟีเจอร์พรีเมียมใดก็ได้ใน {appName}",
	generatingImage: "กำลังสร้างรูปภาพของคุณ, โปรดรอสักครู่!",
	invalidEmail: "อีเมลไม่ถูกต้อง",
	inviteFriendsToCommunity: "ชวนเพื่อนของคุณเข้าร่วมชุมชน {appName}.",
	likesCount: "ถูกใจ {likes} ครั้ง",
	maxFacesSelectable: "เลือกใบหน้าได้สูงสุด {maxFaces} ใบหน้า",
	poweredByMaker: "ขับเคลื่อนโดย Brennolt",
	rateAppQuestion: "คุณอยากให้คะแนนประสบการณ์ใช้งาน {appName} ไหม?",
	referralWelcomeReward:
		"ขอแสดงความยินดี! คุณได้รับ {credits} เครดิตจากการติดตั้ง {appName} ผ่านลิงก์ของเพื่อนคุณ ชวนเพื่อนของคุณเพื่อรับเครดิตเพิ่ม!",
	signUpRewardedBody:
		"สร้างบัญชีฟรีและรับ {credits} เครดิตทันที — รางวัลต้อนรับของคุณสำหรับเครื่องมือ AI ใดก็ได้",
	templateFillInterrupted:
		"Klipora ถูกปิดลงขณะที่คุณกำลังกรอกเทมเพลต “{templateName} โดย {authorName}”",
	trackingBodyWithApp:
		"อนุญาตการติดตามเพื่อประสบการณ์เฉพาะตัว และช่วยให้ {appName} เข้าถึงผู้ใช้มากขึ้น",
	verificationLinkSent: "เราส่งลิงก์ยืนยันไปที่ {email} แล้ว แตะเพื่อเปิดใช้งานบัญชีของคุณ",
} satisfies Translation;
