import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Klipora में साइन इन करें",
	verifyEmail: "Klipora में आपका स्वागत है",
	resetPassword: "आपका नया Klipora पासवर्ड",
	code: "यह कोड वहाँ लिखें जहाँ आपने यह ईमेल माँगा था:",
	link: "या वहीं यह लिंक खोलें:",
	note: "दोनों एक घंटे तक, सिर्फ़ एक बार काम करते हैं। कोड किसी को न बताएँ। अगर आपने यह ईमेल नहीं माँगा, तो इसे अनदेखा करें।",
} satisfies MailTexts;
