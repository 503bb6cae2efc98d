/*
 * Portuguese sentences for the notices that phones get, in the Brazilian manner with "você" and
 * "seu".
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Seu pedido está pronto!",
	jobFailed: "Não foi possível concluir seu pedido",
	friend: "Um amigo trouxe {credits} créditos para você",
	approved: "Agora todos podem ver seu modelo",
	rejected: "Seu modelo não foi publicado",
} satisfies NoticeTexts;
