/** Width by height of an animation; none when it does not tell. */
export function animationAspect(json: string): number | undefined {
	try {
		const { w, h } = JSON.parse(json);
		return w / h > 0 ? w / h : undefined;
	} catch {
		return undefined;
	}
}
