import "./fonts.ts";
import "./theme.css";
import "./base.css";

export type ThemeMode = "dark" | "light";

export const colorRoles = [
	"primary",
	"onPrimary",
	"primaryVariant",
	"onPrimaryVariant",
	"primaryAccent",
	"secondary",
	"onSecondary",
	"secondaryVariant",
	"secondaryAccent",
	"secondaryMuted",
	"extraTone1",
	"extraTone2",
	"error",
	"errorPair",
	"surface",
	"onSurface",
	"surfaceTone1",
	"surfaceTone2",
	"surfaceTone3",
	"tintTone",
	"shadeTone",
	"baseTone1",
	"baseTone2",
] as const;

type ColorRole = (typeof colorRoles)[number];
type ColorScheme = Readonly<Record<ColorRole, string>>;

/** Shows the whole interface in the given colours, at once. */
export function applyThemeMode(mode: ThemeMode): void {
	document.documentElement.dataset.theme = mode;
	document
		.querySelector('meta[name="theme-color"]')
		?.setAttribute("content", navigatorColorScheme().surface);
}

export function currentThemeMode(): ThemeMode {
	return document.documentElement.dataset.theme === "light" ? "light" : "dark";
}

const schemes: Partial<Record<ThemeMode, ColorScheme>> = {};

/**
 * The colours in force, for canvases and other painters that cannot use the
 * CSS variables. Views write `var(--surface)` instead.
 */
export function navigatorColorScheme(): ColorScheme {
	const mode = currentThemeMode();
	schemes[mode] ??= readColorScheme();
	return schemes[mode];
}

function readColorScheme(): ColorScheme {
	const style = getComputedStyle(document.documentElement);
	const scheme = {} as Record<ColorRole, string>;
	for (const role of colorRoles)
		scheme[role] = style.getPropertyValue(cssVariableOf(role)).trim();
	return scheme;
}

/** "surfaceTone1" → "--surface-tone-1". */
export function cssVariableOf(role: string): string {
	return `--${role.replace(/([A-Z]|\d)/g, "-$1").toLowerCase()}`;
}
