import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "선택한 클립이 {seconds}초보다 짧습니다.",
	followersCount: "팔로워 {followers}명",
	freeCreditsGranted:
		"{credits} 무료 크레딧이 계정에 있어요. {appName}의 모든 프리미엄 기능에 사용하세요.",
	generatingImage: "이미지를 생성 중입니다, 잠시만요!",
	inside: "안쪽 곡선",
	invalidEmail: "유효하지 않은 이메일입니다",
	inviteFriendsToCommunity:
		"친구들을 초대하여 {appName} 커뮤니티에 참여하세요.",
	likesCount: "좋아요 {likes}개",
	maxFacesSelectable: "최대 {maxFaces}명 선택 가능",
	rateAppQuestion: "{appName} 사용 경험을 평가해주실래요?",
	referralWelcomeReward:
		"축하합니다! 친구 링크를 통해 {appName}을(를) 설치하여 {credits} 크레딧을 획득했습니다. 친구를 초대하고 더 많은 크레딧을 획득하세요!",
	signUpRewardedBody:
		"무료 계정을 만들고 즉시 {credits} 크레딧을 받으세요 — 모든 AI 도구에 사용할 수 있는 환영 보너스입니다.",
	templateFillInterrupted:
		'Klipora가 종료되는 동안 "{authorName}"님의 템플릿 "{templateName}"을(를) 작성 중이었습니다.',
	trackingBodyWithApp:
		"트래킹을 허용하시면 {appName}의 경험을 맞춤 제공하고, 더 많은 분께 앱을 알릴 수 있습니다.",
	verificationLinkSent:
		"{email}(으)로 인증 링크를 보냈어요. 링크를 눌러 계정을 활성화하세요.",
} satisfies Translation;
