import { cloneElement, isValidElement, type ReactNode } from "react";

/** What was made when it opened, as a new element: that renders again, and its texts follow the language. */
export const inLanguage = (content: ReactNode): ReactNode =>
	isValidElement(content) ? cloneElement(content) : content;
