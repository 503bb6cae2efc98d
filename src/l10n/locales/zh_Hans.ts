import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "您选择的片段短于 {seconds} 秒。",
	expand: "扩展画布",
	freeCreditsGranted:
		"{credits} 个免费积分已存入你的账户。可用于 {appName} 中的任何高级功能。",
	generatingImage: "正在生成您的图片，请稍等片刻！",
	inside: "内凹",
	invalidEmail: "邮箱格式不正确",
	inviteFriendsToCommunity: "邀请您的朋友加入 {appName} 社区。",
	maxFacesSelectable: "最多可选择{maxFaces}张脸",
	nostrils: "鼻孔",
	rateAppQuestion: "想为你的{appName}体验打个分吗？",
	rateNow: "立即评分",
	referralWelcomeReward:
		"恭喜！您通过朋友的链接安装 {appName} 赢得了 {credits} 积分。邀请您的朋友赚取更多积分！",
	signUpRewardedBody:
		"创建免费账户并立刻赚取 {credits} 积分 — 这是您使用任何AI工具的欢迎奖励。",
	skin: "肤色",
	teeth: "牙齿",
	templateFillInterrupted:
		"Klipora 在您填写模板“{templateName} 作者：{authorName}”时关闭。",
	trackingBodyWithApp: "允许追踪可个性化体验，并助力{appName}触达更多用户。",
	verificationLinkSent: "我们已向 {email} 发送验证链接。点击它以激活你的账户。",
} satisfies Translation;
