import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Вибраний кліп коротший за {seconds} секунд.",
	freeCreditsGranted:
		"{credits} безкоштовних кредитів на твоєму рахунку. Витрачай їх на будь-яку преміум-функцію в {appName}.",
	generatingImage: "Ми генеруємо ваше зображення, секундочку!",
	invalidEmail: "Недійсна електронна пошта",
	inviteFriendsToCommunity:
		"Запросіть друзів приєднатися до спільноти {appName}.",
	maxFacesSelectable: "Максимум {maxFaces} облич для вибору",
	rateAppQuestion: "Бажаєте оцінити свій досвід у {appName}?",
	referralWelcomeReward:
		"Вітаємо! Ви виграли {credits} кредитів за встановлення {appName} за посиланням вашого друга. Запросіть своїх друзів, щоб заробити більше кредитів!",
	signUpRewardedBody:
		"Створіть безкоштовний акаунт та миттєво отримайте {credits} кредитів — ваш вітальний бонус для будь-якого інструменту ШІ.",
	templateFillInterrupted:
		"Klipora було вимкнено, поки ви заповнювали шаблон «{templateName} від {authorName}».",
	trackingBodyWithApp:
		"Дозвольте відстеження для персоналізації й розвитку {appName}.",
	verificationLinkSent:
		"Ми надіслали посилання для підтвердження на {email}. Торкнись його, щоб активувати акаунт.",
} satisfies Translation;
