/** A 3 × 3 matrix by columns, as WebGL takes it. */
export type Matrix = readonly number[];

export const identity: Matrix = [1, 0, 0, 0, 1, 0, 0, 0, 1];

/** One matrix for several steps, the first one applied first. */
export const steps = (...matrices: Matrix[]): Matrix =>
	matrices.reduce((done, next) => multiply(next, done), identity);

export const move = (x: number, y: number): Matrix => [
	1,
	0,
	0,
	0,
	1,
	0,
	x,
	y,
	1,
];

export const stretch = (x: number, y: number): Matrix => [
	x,
	0,
	0,
	0,
	y,
	0,
	0,
	0,
	1,
];

/** Clockwise where y grows downwards. */
export const turn = (radians: number): Matrix => {
	const cos = Math.cos(radians);
	const sin = Math.sin(radians);
	return [cos, sin, 0, -sin, cos, 0, 0, 0, 1];
};

export function transformPoint(
	matrix: Matrix,
	[x, y]: readonly [number, number],
): [number, number] {
	const [a = 0, b = 0, , c = 0, d = 0, , e = 0, f = 0] = matrix;
	return [a * x + c * y + e, b * x + d * y + f];
}

function multiply(left: Matrix, right: Matrix): Matrix {
	const product: number[] = [];
	for (let column = 0; column < 3; column++)
		for (let row = 0; row < 3; row++) {
			let sum = 0;
			for (let k = 0; k < 3; k++)
				sum +=
					(left[k * 3 + row] as number) * (right[column * 3 + k] as number);
			product.push(sum);
		}
	return product;
}
