import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Klipora 무료 체험이 {date}에 끝납니다",
	week: "그 후 플랜 요금은 주당 {price}입니다.",
	month: "그 후 플랜 요금은 월 {price}입니다.",
	year: "그 후 플랜 요금은 연 {price}입니다.",
	withoutMoney: "그 후에도 플랜은 계속됩니다. 이 서버는 요금을 받지 않습니다.",
	wayOut: "원하지 않으면 그 전에 해지하세요. 플랜은 설정에서 찾을 수 있습니다:",
	credits: "{count} 크레딧",
	back: "이 페이지를 닫고 Klipora에서 계속하세요.",
} satisfies StoreTexts;
