import type { Arguments } from "../runtime/arguments.ts";

/** What documents call the theme's colours. */
const roles: Record<string, string> = {
	primary: "var(--primary)",
	onPrimary: "var(--on-primary)",
	secondary: "var(--secondary)",
	onSecondary: "var(--on-secondary)",
	surface: "var(--surface)",
	onSurface: "var(--text)",
	error: "var(--error)",
};

/** A colour for styles: "$" and a role of the theme, or 0xAARRGGBB; nothing for anything else. */
export function colorOf(
	given: Arguments,
	...path: (string | number)[]
): string | undefined {
	const role = given.text(...path)?.match(/^\$(\w+)$/)?.[1];
	if (role && Object.hasOwn(roles, role)) return roles[role];
	const argb = given.integer(...path);
	if (argb === undefined) return undefined;
	const [alpha, ...rgb] = [24, 16, 8, 0].map((bits) => (argb >>> bits) & 255);
	return `rgb(${rgb.join(" ")} / ${(alpha as number) / 255})`;
}
