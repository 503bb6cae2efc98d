/*
 * Korean texts about trials, plans and credits, found through the folder's glob.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The particle after {date} is attached without a space.
 */
export default {
	trialEnds: "Klipora 무료 체험이 {date}에 끝나요",
	week: "그 후에는 주 {price}의 요금이 청구돼요.",
	month: "그 후에는 월 {price}의 요금이 청구돼요.",
	year: "그 후에는 연 {price}의 요금이 청구돼요.",
	withoutMoney: "그 후에도 요금제는 계속돼요. 이 서버는 요금을 받지 않아요.",
	wayOut: "원하지 않으면 그 전에 해지하세요. 요금제는 설정에서 볼 수 있어요:",
	credits: "{count} 크레딧",
	back: "이 페이지를 닫고 Klipora에서 계속할 수 있어요.",
} satisfies StoreTexts;
