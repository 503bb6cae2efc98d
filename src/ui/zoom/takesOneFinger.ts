/** Whether a tool has its own use for a single finger there: the element, or one around it, has `data-one-finger`. */
export const takesOneFinger = ({ target }: Event): boolean =>
	target instanceof Element && target.closest("[data-one-finger]") !== null;
