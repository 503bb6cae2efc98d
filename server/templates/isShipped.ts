import shipped from "../../content/shipped/assets/templates/config.json?raw";

/** Whether a template comes with the app: everybody knows its id, and it is in no table. */
export const isShipped = (tid: string): boolean =>
	shipped.includes(`assets/templates/${tid.toLowerCase()}/`);
