import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Выбранный клип короче {seconds} секунд.",
	freeCreditsGranted:
		"{credits} бесплатных кредитов на твоём счету. Трать их на любую премиум-функцию в {appName}.",
	generatingImage: "Мы генерируем ваше изображение, секундочку!",
	howItWorks: "КАК ЭТО РАБОТАЕТ",
	invalidEmail: "Некорректный e-mail",
	inviteFriendsToCommunity:
		"Пригласите друзей присоединиться к сообществу {appName}.",
	maxFacesSelectable: "Можно выбрать максимум {maxFaces} лиц",
	rateAppQuestion: "Хотите оценить свой опыт в {appName}?",
	referralWelcomeReward:
		"Поздравляем! Вы выиграли {credits} кредитов за установку {appName} по ссылке вашего друга. Приглашайте друзей, чтобы заработать больше кредитов!",
	signUpRewardedBody:
		"Создайте бесплатный аккаунт и мгновенно получите {credits} кредитов — ваш приветственный бонус для любого ИИ-инструмента.",
	templateFillInterrupted:
		"Klipora был закрыт, пока вы заполняли шаблон «{templateName} от {authorName}».",
	trackingBodyWithApp:
		"Разрешите отслеживание для персонализации и поддержки {appName}.",
	verificationLinkSent:
		"Мы отправили ссылку для подтверждения на {email}. Нажми на неё, чтобы активировать аккаунт.",
} satisfies Translation;
