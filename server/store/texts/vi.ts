/*
 * Vietnamese texts about trials, plans and credits, found through the folder's glob by their
 * default export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The noun for credits stays the same for each number, so {count} simply stands before it.
 */
export default {
	trialEnds: "Bản dùng thử Klipora của bạn kết thúc vào {date}",
	week: "Sau đó gói của bạn có giá {price} mỗi tuần.",
	month: "Sau đó gói của bạn có giá {price} mỗi tháng.",
	year: "Sau đó gói của bạn có giá {price} mỗi năm.",
	withoutMoney: "Sau đó gói của bạn sẽ tiếp tục. Máy chủ này không thu tiền.",
	wayOut:
		"Nếu bạn không muốn, hãy hủy trước lúc đó. Bạn sẽ thấy gói của mình trong phần cài đặt:",
	credits: "{count} tín dụng",
	back: "Bạn có thể đóng trang này và tiếp tục trong Klipora.",
} satisfies StoreTexts;
