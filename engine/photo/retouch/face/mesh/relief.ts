import type { Area } from "../../../../render/placement.ts";
import type { FaceFrame } from "./faceFrame.ts";

const rows = 48;
const steepest = 2;

/**
 * How steeply a face falls away across and down, cell by cell over a part of the photo:
 * around each cell a plane is laid through the points of the mesh.
 */
export function slopesOf(frame: FaceFrame, part: Area) {
	const columns = Math.max(2, Math.round((rows * part.width) / part.height));
	const points = frame.mesh.slice(0, 468).map((_, index) => frame.at(index));
	const near = (frame.width * 0.1) ** 2;
	const numbers = new Float32Array(columns * rows * 2);
	let cell = 0;
	for (let row = 0; row < rows; row++)
		for (let column = 0; column < columns; column++) {
			const x = part.left + ((column + 0.5) / columns) * part.width;
			const y = part.top + ((row + 0.5) / rows) * part.height;
			let [w, wx, wy, wz] = [0, 0, 0, 0];
			let [xx, xy, yy, xz, yz] = [0, 0, 0, 0, 0];
			for (const [px, py, pz] of points) {
				const dx = px - x;
				const dy = py - y;
				const weight = (1 + (dx * dx + dy * dy) / near) ** -4;
				w += weight;
				wx += weight * dx;
				wy += weight * dy;
				wz += weight * pz;
				xx += weight * dx * dx;
				xy += weight * dx * dy;
				yy += weight * dy * dy;
				xz += weight * dx * pz;
				yz += weight * dy * pz;
			}
			// Far from the face there is little to tell a slope by: it levels out.
			const doubt = w * near * 0.05;
			xx += doubt - (wx * wx) / w;
			yy += doubt - (wy * wy) / w;
			xy -= (wx * wy) / w;
			xz -= (wx * wz) / w;
			yz -= (wy * wz) / w;
			const area = xx * yy - xy * xy;
			const across = (xz * yy - yz * xy) / area;
			const down = (yz * xx - xz * xy) / area;
			// Where one sees past a cheek to what lies behind, the mesh has cliffs.
			const steep = Math.hypot(1, across / steepest, down / steepest);
			numbers[cell++] = across / steep;
			numbers[cell++] = down / steep;
		}
	return { width: columns, height: rows, numbers };
}
