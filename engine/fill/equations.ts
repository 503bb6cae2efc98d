/** Solves equations; the last column is what each of them comes to. */
export function solve(equations: readonly Float64Array[]): Float64Array {
	const count = equations.length;
	for (const [column, pivot] of equations.entries())
		for (const other of equations.slice(column + 1)) {
			const times = (other[column] as number) / (pivot[column] as number);
			for (let next = column; next <= count; next++)
				(other[next] as number) -= times * (pivot[next] as number);
		}
	const found = new Float64Array(count);
	for (let row = count - 1; row >= 0; row--) {
		const equation = equations[row] as Float64Array;
		let sum = equation[count] as number;
		for (let next = row + 1; next < count; next++)
			sum -= (equation[next] as number) * (found[next] as number);
		found[row] = sum / (equation[row] as number);
	}
	return found;
}
