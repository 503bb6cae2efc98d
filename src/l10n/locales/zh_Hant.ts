/*
 * Holds the app's messages in Traditional Chinese, keyed like the English ones. `satisfies
 * Translation` rejects a key that English lacks, while a message left out here is allowed and
 * appears in English.
 */
import type { Translation } from "../translation.ts";

/**
 * Names in braces, such as {credits}, are placeholders and have to stay as they are.
 */
export default {
	blurFaces: "臉部模糊",
	clipTooShort: "您選擇的片段短於 {seconds} 秒。",
	frame: "影格",
	freeCreditsGranted:
		"{credits} 個免費點數已存入你的帳戶。可用於 {appName} 中的任何進階功能。",
	generatingImage: "正在產生您的圖片，請稍候片刻！",
	invalidEmail: "電子郵件格式錯誤",
	inviteFriendsToCommunity: "邀請您的朋友加入 {appName} 社群。",
	maxFacesSelectable: "最多可選擇{maxFaces}張人臉",
	poweredByMaker: "Powered by Brennolt",
	rateAppQuestion: "想幫你的 {appName} 體驗評分嗎？",
	referralWelcomeReward:
		"恭喜！您透過朋友的連結安裝 {appName} 贏得了 {credits} 點數。邀請您的朋友賺取更多點數！",
	signUpRewardedBody:
		"建立免費帳戶並立即賺取 {credits} 積分 — 這是您使用任何AI工具的歡迎獎勵。",
	skin: "膚質",
	templateFillInterrupted:
		"Klipora 在您填寫範本「{templateName} 作者：{authorName}」時關閉。",
	trackingBodyWithApp:
		"允許追蹤，有助於打造您的個人化體驗，並協助{appName}吸引更多用戶。",
	verificationLinkSent: "我們已向 {email} 傳送驗證連結。點一下以啟用你的帳戶。",
} satisfies Translation;
