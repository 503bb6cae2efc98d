import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Klipora 로그인",
	verifyEmail: "Klipora에 오신 것을 환영해요",
	resetPassword: "새 Klipora 비밀번호",
	code: "이 메일을 요청한 곳에 다음 코드를 입력하세요:",
	link: "또는 그곳에서 이 링크를 여세요:",
	note: "둘 다 한 시간 안에 한 번만 쓸 수 있어요. 코드를 아무에게도 알려 주지 마세요. 요청한 적이 없다면 이 메일은 무시하세요.",
} satisfies MailTexts;
