/** What stays of a picture, as shares of its sides. */
export interface Crop {
	cropLeft: number;
	cropTop: number;
	cropRight: number;
	cropBottom: number;
}

export const uncropped: Crop = {
	cropLeft: 0,
	cropTop: 0,
	cropRight: 1,
	cropBottom: 1,
};

/** The largest part in the middle of a picture that has the wanted shape. */
export function centerCropForAspect(
	width: number,
	height: number,
	aspect: number,
): Crop {
	if (width < 1 || height < 1 || !(aspect > 0)) return uncropped;
	const source = width / height;
	if (Math.abs(source - aspect) < 0.0001) return uncropped;
	if (aspect < source) {
		const cropLeft = (1 - aspect / source) / 2;
		return { ...uncropped, cropLeft, cropRight: 1 - cropLeft };
	}
	const cropTop = (1 - source / aspect) / 2;
	return { ...uncropped, cropTop, cropBottom: 1 - cropTop };
}
