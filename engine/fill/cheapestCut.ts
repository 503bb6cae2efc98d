const free = 0;
const near = 1;
const far = 2;

const none = -1;
const terminal = 4;
const orphan = 5;

/**
 * Parts a grid in two, where that costs least. `own` is what it costs a cell to be on the far
 * side; less than 0 for what it costs to be on the near one. `between` holds, for each cell,
 * what it costs when it is near and its neighbour far: to the left, right, above and below.
 * Both are used up. Gives 1 for all cells on the far side.
 */
export function cheapestCut(
	width: number,
	own: Float32Array,
	between: Float32Array,
): Uint8Array {
	const count = own.length;
	const height = count / width;
	const ways = [-1, 1, -width, width];
	const tree = new Uint8Array(count);
	const parent = new Int8Array(count).fill(none);
	const isActive = new Uint8Array(count);
	let active: number[] = [];
	let next: number[] = [];
	const activate = (cell: number) => {
		if (isActive[cell]) return;
		isActive[cell] = 1;
		next.push(cell);
	};
	for (let cell = 0; cell < count; cell++) {
		if (!own[cell]) continue;
		tree[cell] = (own[cell] as number) > 0 ? near : far;
		parent[cell] = terminal;
		activate(cell);
	}
	const neighbor = (cell: number, way: number) => {
		const x = cell % width;
		if (way === 0) return x > 0 ? cell - 1 : none;
		if (way === 1) return x < width - 1 ? cell + 1 : none;
		if (way === 2) return cell >= width ? cell - width : none;
		return cell < width * (height - 1) ? cell + width : none;
	};
	/** Whether what flows from the near to the far side may go this way. */
	const isOpen = (from: number, to: number, way: number) =>
		tree[from] === near
			? (between[from * 4 + way] as number) > 0
			: (between[to * 4 + (way ^ 1)] as number) > 0;

	const orphans: number[] = [];
	const orphaned = (cell: number) => {
		parent[cell] = orphan;
		orphans.push(cell);
	};
	/** Lets as much flow as can, from the root of `from` to that of `to`. */
	const flow = (from: number, to: number, way: number) => {
		let most = between[from * 4 + way] as number;
		let cell = from;
		for (; parent[cell] !== terminal; ) {
			const up = parent[cell] as number;
			cell += ways[up] as number;
			most = Math.min(most, between[cell * 4 + (up ^ 1)] as number);
		}
		most = Math.min(most, own[cell] as number);
		for (cell = to; parent[cell] !== terminal; ) {
			const up = parent[cell] as number;
			most = Math.min(most, between[cell * 4 + up] as number);
			cell += ways[up] as number;
		}
		most = Math.min(most, -(own[cell] as number));

		(between[from * 4 + way] as number) -= most;
		(between[to * 4 + (way ^ 1)] as number) += most;
		for (cell = from; parent[cell] !== terminal; ) {
			const up = parent[cell] as number;
			const above = cell + (ways[up] as number);
			(between[cell * 4 + up] as number) += most;
			(between[above * 4 + (up ^ 1)] as number) -= most;
			if ((between[above * 4 + (up ^ 1)] as number) <= 0) orphaned(cell);
			cell = above;
		}
		(own[cell] as number) -= most;
		if ((own[cell] as number) <= 0) orphaned(cell);
		for (cell = to; parent[cell] !== terminal; ) {
			const up = parent[cell] as number;
			const above = cell + (ways[up] as number);
			(between[above * 4 + (up ^ 1)] as number) += most;
			(between[cell * 4 + up] as number) -= most;
			if ((between[cell * 4 + up] as number) <= 0) orphaned(cell);
			cell = above;
		}
		(own[cell] as number) += most;
		if ((own[cell] as number) >= 0) orphaned(cell);
	};
	const hasRoot = (cell: number) => {
		while ((parent[cell] as number) < terminal)
			cell += ways[parent[cell] as number] as number;
		return parent[cell] === terminal;
	};
	const adopt = () => {
		for (let cell = orphans.pop(); cell !== undefined; cell = orphans.pop()) {
			let found = none;
			for (let way = 0; way < 4 && found === none; way++) {
				const other = neighbor(cell, way);
				if (other === none || tree[other] !== tree[cell]) continue;
				if (isOpen(other, cell, way ^ 1) && hasRoot(other)) found = way;
			}
			parent[cell] = found;
			if (found !== none) continue;
			for (let way = 0; way < 4; way++) {
				const other = neighbor(cell, way);
				if (other === none || tree[other] !== tree[cell]) continue;
				if (isOpen(other, cell, way ^ 1)) activate(other);
				if (parent[other] === (way ^ 1)) orphaned(other);
			}
			tree[cell] = free;
		}
	};
	while (next.length) {
		[active, next] = [next, []];
		for (const cell of active) {
			isActive[cell] = 0;
			for (let way = 0; way < 4 && tree[cell] !== free; way++) {
				const other = neighbor(cell, way);
				if (other === none || !isOpen(cell, other, way)) continue;
				if (tree[other] === free) {
					tree[other] = tree[cell] as number;
					parent[other] = way ^ 1;
					activate(other);
				} else if (tree[other] !== tree[cell]) {
					if (tree[cell] === near) flow(cell, other, way);
					else flow(other, cell, way ^ 1);
					adopt();
					// There may be more to find from here.
					activate(cell);
				}
			}
		}
	}
	return tree.map((side) => (side === near ? 0 : 1));
}
