import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Đoạn phim bạn chọn ngắn hơn {seconds} giây.",
	freeCreditsGranted:
		"{credits} tín dụng miễn phí đã có trong tài khoản của bạn. Dùng chúng cho bất kỳ tính năng cao cấp nào trong {appName}.",
	generatingImage: "Chúng tôi đang tạo ảnh của bạn, chỉ một lát!",
	invalidEmail: "Email không hợp lệ",
	inviteFriendsToCommunity: "Mời bạn bè của bạn tham gia cộng đồng {appName}.",
	maxFacesSelectable: "Chọn tối đa {maxFaces} khuôn mặt",
	menu: "Menu",
	rateAppQuestion:
		"Bạn có muốn đánh giá trải nghiệm của mình trên {appName} không?",
	referralWelcomeReward:
		"Chúc mừng! Bạn đã thắng {credits} tín dụng khi cài đặt {appName} qua liên kết của bạn bè. Mời bạn bè để kiếm thêm tín dụng!",
	retro: "Retro",
	signUpRewardedBody:
		"Tạo tài khoản miễn phí và kiếm ngay {credits} tín dụng — phần thưởng chào mừng của bạn cho bất kỳ công cụ AI nào.",
	subtract: "Bỏ chọn",
	templateFillInterrupted:
		"Klipora đã bị tắt khi bạn đang điền mẫu “{templateName} của {authorName}”.",
	trackingBodyWithApp:
		"Cho phép theo dõi để cá nhân hóa trải nghiệm của bạn và giúp {appName} đến với nhiều người hơn.",
	verificationLinkSent:
		"Chúng tôi đã gửi liên kết xác minh đến {email}. Chạm vào đó để kích hoạt tài khoản.",
} satisfies Translation;
