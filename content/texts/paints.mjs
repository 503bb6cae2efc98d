// What letters are painted with, for the designs of animated texts and captions.
export const ink = "#14121f";
export const paper = "#fffaf0";

export const fill = (color = "#ffffff", more = {}) => ({ color, ...more });
export const edge = (color, outline, more = {}) => ({
	color,
	outline,
	...more,
});
/** Keeps pale words readable over any picture. */
export const shade = (strength = 0.5, blur = 0.16) => ({
	...{ color: "#000000", blur, opacity: strength, y: 0.03 },
});
export const glow = (color, blur, opacity = 1, more = {}) => ({
	...{ color, blur, opacity, outline: 0.05, ...more },
});
export const plate = (color, behind, room, more = {}) => {
	const { blur, opacity, outline, colors, x, y, restColor, saying, ...shape } =
		more;
	return {
		...{ color, blur, opacity, outline, colors, x, y, restColor, saying },
		plate: { behind, room, ...shape },
	};
};
