import type { Translation } from "../translation.ts";
import simplified from "./zh_Hans.ts";

/** Chinese without a script is written as in zh_Hans, but for a few texts. */
export default {
	...simplified,
	clipTooShort: "您选择的片段短于 {seconds} 秒。",
	faceAnimate: "面部动画",
	freeCreditsGranted:
		"{credits} 个免费积分已存入你的账户。可用于 {appName} 中的任何高级功能。",
	generatingImage: "正在生成您的图片，请稍等片刻！",
	invalidEmail: "邮箱格式无效",
	inviteFriendsToCommunity: "邀请您的朋友加入 {appName} 社区。",
	maxFacesSelectable: "最多可选 {maxFaces} 张脸",
	poweredByMaker: "由 Brennolt 提供技术支持",
	rateAppQuestion: "想为你的{appName}体验打个分吗？",
	rateNow: "立即评价！",
	referralWelcomeReward:
		"恭喜！您通过朋友的链接安装 {appName} 赢得了 {credits} 积分。邀请您的朋友赚取更多积分！",
	retouch: "润饰",
	signUpRewardedBody:
		"创建免费账户并立刻赚取 {credits} 积分 — 这是您使用任何AI工具的欢迎奖励。",
	skin: "美肤",
	singlePhoto: "单图",
	teeth: "牙齿美白",
	templateFillInterrupted:
		"Klipora 在您填写模板“{templateName} 作者：{authorName}”时关闭。",
	templateFillInterruptedShort: "Klipora 在您填写模板“{templateName}”时关闭。",
	trackingBodyWithApp:
		"允许追踪，个性化你的体验，并助力 {appName} 触达更多用户",
	verificationLinkSent: "我们已向 {email} 发送验证链接。点击它以激活你的账户。",
} satisfies Translation;
