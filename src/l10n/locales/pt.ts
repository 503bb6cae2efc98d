import type { Translation } from "../translation.ts";

export default {
	clipTooShort:
		"O clipe que você selecionou é mais curto que {seconds} segundos.",
	fade: "Fade",
	frame: "Frame",
	freeCreditsGranted:
		"{credits} créditos grátis estão na sua conta. Use-os em qualquer recurso premium do {appName}.",
	generatingImage: "Estamos gerando sua imagem, só um segundo!",
	invalidEmail: "E-mail inválido",
	inviteFriendsToCommunity:
		"Convide os seus amigos para se juntarem à comunidade {appName}.",
	links: "Links",
	maxFacesSelectable: "Máximo de {maxFaces} rosto(s) selecionável(is)",
	rateAppQuestion: "Gostaria de avaliar sua experiência no {appName}?",
	referralWelcomeReward:
		"Parabéns! Você ganhou {credits} créditos por instalar {appName} através do link do seu amigo. Convide seus amigos para ganhar mais créditos!",
	signUpRewardedBody:
		"Crie uma conta gratuita e ganhe instantaneamente {credits} créditos — a sua recompensa de boas-vindas para qualquer ferramenta de IA.",
	templateFillInterrupted:
		"O Klipora foi encerrado enquanto você preenchia o modelo “{templateName} de {authorName}”.",
	trackingBodyWithApp:
		"Permita o rastreio para personalizar sua experiência e nos ajudar a atingir mais pessoas com o {appName}.",
	verificationLinkSent:
		"Enviamos um link de verificação para {email}. Toque nele para ativar sua conta.",
} satisfies Translation;
