import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Đăng nhập Klipora",
	verifyEmail: "Chào mừng bạn đến với Klipora",
	resetPassword: "Mật khẩu Klipora mới của bạn",
	code: "Nhập mã này ở nơi bạn đã yêu cầu email này:",
	link: "Hoặc mở liên kết này ở đó:",
	note: "Cả hai chỉ dùng được một lần, trong vòng một giờ. Đừng cho ai biết mã. Nếu bạn không yêu cầu email này, hãy bỏ qua.",
} satisfies MailTexts;
