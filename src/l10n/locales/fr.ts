import type { Translation } from "../translation.ts";

export default {
	beautifyImage: "Embellir l’image",
	blurFaces: "Flou",
	clipTooShort: "Le clip sélectionné est plus court que {seconds} secondes.",
	feedbackReceived: "Retour bien reçu !",
	freeCreditsGranted:
		"{credits} crédits gratuits sont sur ton compte. Utilise-les pour n'importe quelle fonctionnalité premium de {appName}.",
	generatingImage: "Nous générons votre image, un instant !",
	highlighter: "Highlighter",
	inside: "Vers l’intérieur",
	invalidEmail: "Email invalide",
	inviteFriendsToCommunity:
		"Invitez vos amis à rejoindre la communauté {appName}.",
	maxFacesSelectable: "Sélection maximale : {maxFaces} visage(s)",
	muscle: "Muscle",
	orientation: "Orientation",
	picture: "Photo",
	rateAppQuestion: "Envie de noter votre expérience sur {appName} ?",
	rateUs: "Noter l’app",
	rectangle: "Rectangle",
	referralWelcomeReward:
		"Félicitations ! Vous avez gagné {credits} crédits en installant {appName} via le lien de votre ami. Invitez vos amis pour gagner plus de crédits !",
	saturation: "Saturation",
	signUpRewardedBody:
		"Créez un compte gratuit et gagnez instantanément {credits} crédits — votre récompense de bienvenue pour tout outil d'IA.",
	templateFillInterrupted:
		"Klipora a été fermé pendant que vous remplissiez le modèle « {templateName} par {authorName} ».",
	trackingBodyWithApp:
		"Autorisez le suivi pour personnaliser votre expérience et nous aider à faire connaître {appName}.",
	verificationLinkSent:
		"Nous avons envoyé un lien de vérification à {email}. Touche-le pour activer ton compte.",
} satisfies Translation;
