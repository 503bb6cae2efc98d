import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "選択したクリップは {seconds} 秒より短い動画です。",
	expand: "画像を拡張",
	faceAnimate: "Face Animate",
	followersCount: "フォロワー{followers}人",
	freeCreditsGranted:
		"{credits}クレジットが無料でアカウントに追加されました。{appName}のあらゆるプレミアム機能に使えます。",
	freeze: "マスクを固定",
	generatingImage: "画像を生成しています、少々お待ちください！",
	invalidEmail: "無効なメールアドレスです",
	inviteFriendsToCommunity: "友達を{appName}コミュニティに招待しましょう。",
	maxFacesSelectable: "選択できる顔は最大{maxFaces}個まで",
	rateAppQuestion: "{appName}の体験を評価しませんか？",
	referralWelcomeReward:
		"おめでとうございます！お友達のリンクから{appName}をインストールして、{credits}クレジットを獲得しました。友達を招待して、さらにクレジットを獲得しましょう！",
	signUpRewardedBody:
		"無料アカウントを作成してすぐに {credits} クレジットを獲得 — あらゆるAIツールに使えるウェルカム特典です。",
	templateFillInterrupted:
		"テンプレート「{authorName}の{templateName}」の入力中にKliporaが終了しました。",
	trackingBodyWithApp:
		"トラッキングを許可するとあなたに合わせた体験と、{appName}をより多くの方に知ってもらうことができます。",
	verificationLinkSent:
		"{email}に確認リンクを送信しました。タップしてアカウントを有効化してください。",
} satisfies Translation;
