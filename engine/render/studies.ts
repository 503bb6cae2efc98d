/*
 * Drawings begin with studies: smaller pictures that say what is in a picture. Whoever
 * paints reads them at no cost of its own, and what it draws out of them is as crisp as
 * the picture is large.
 */

interface Study {
	/** How many pixels its short side has, however large the picture is. */
	size: number;
	/** An effect that reads the picture, or earlier studies. */
	kernel: string;
}

/** Places around a pixel, on two rings. Loops are written out: all graphics cards like that. */
const around = [
	...(["1.0, 0.3", "-0.3, 1.0", "-1.0, -0.3", "0.3, -1.0"] as const),
	...(["1.6, 1.9", "-1.9, 1.6", "-1.6, -1.9", "1.9, -1.6"] as const),
].map((place) => place.split(", "));
/** Ten ways away from a pixel. */
const sides = Array.from({ length: 10 }, (_, i) =>
	[Math.cos, Math.sin].map((part) => part((i * Math.PI) / 5).toFixed(4)),
);

/** Rings around a pixel, and how much they count: out of focus in one go. */
const rings = [1.6, 3.3, 5].flatMap((far, ring) =>
	Array.from({ length: 6 }, (_, i) => {
		const angle = ((i + ring / 2) * Math.PI) / 3;
		const weight = Math.exp((-far * far) / 14);
		return [far * Math.cos(angle), far * Math.sin(angle), weight].map((each) =>
			each.toFixed(4),
		);
	}),
) as [string, string, string][];

export const studies = {
	/** Chances, to read instead of throwing dice; the same for every picture. */
	grain: {
		size: 256,
		kernel: `vec4 effect(vec2 uv) { return vec4(chancesAt(uv * 256.0).rgb, 1.0); }`,
	},
	/** How light the picture is as a whole: all of it is one colour. */
	light: {
		size: 1,
		kernel: `
vec4 effect(vec2 uv) {
	float sum = 0.0;
	for (int i = 0; i < 400; i++) {
		vec2 at = (vec2(i % 20, i / 20) + 0.5) / 20.0;
		sum += sqrt(lumaOf(getVideoColor(at).rgb));
	}
	return vec4(vec3(sum / 400.0), 1.0);
}`,
	},
	/**
	 * The picture without its noise and small change. What stands still stays as it was a
	 * picture earlier, so that nothing drawn after it trembles. Dark pictures are lit up:
	 * a drawing needs something to draw.
	 */
	calm: {
		size: 360,
		kernel: `
vec4 effect(vec2 uv) {
	vec2 pixel = 1.0 / vec2(uResX, uResY);
	float all = textureLod(lightImage, vec2(0.5), 0.0).r;
	float lift = clamp(log(0.6) / log(clamp(all, 0.05, 0.95)), 0.42, 1.0);
	float noise = lift * lift;
	vec3 middle = getVideoColor(uv).rgb;
	float alike = 60.0 / (0.2 + lumaOf(middle));
	vec3 sum = middle;
	float weights = 1.0;
	${around
		.map(
			([x, y]) => `{
		vec3 near = getVideoColor(uv + vec2(${x}, ${y}) * pixel).rgb;
		vec3 apart = near - middle;
		float weight = 1.0 / (1.0 + alike * dot(apart, apart));
		weight *= weight;
		sum += near * weight;
		weights += weight;
	}`,
		)
		.join("")}
	vec3 now = pow(sum / weights, vec3(lift));
	vec3 before = textureLod(lastImage, uv, 0.0).rgb;
	float moved = smoothstep(0.02, 0.09, noise * length(now - before));
	return vec4(mix(now, before, uHasLast * 0.8 * (1.0 - moved)), 1.0);
}`,
	},
	/** How steep the light is: twice the angle, and how much goes on. */
	slopes: {
		size: 180,
		kernel: `
float lightAt(vec2 uv) { return lumaOf(calmAt(uv)); }
vec4 effect(vec2 uv) {
	vec2 step = 1.0 / vec2(uResX, uResY);
	vec2 side = vec2(step.x, -step.y);
	float a = lightAt(uv - step);
	float b = lightAt(uv + step);
	float c = lightAt(uv - side);
	float d = lightAt(uv + side);
	vec2 slope = vec2(
		b + d - a - c + 2.0 * (lightAt(uv + vec2(step.x, 0.0)) - lightAt(uv - vec2(step.x, 0.0))),
		b + c - a - d + 2.0 * (lightAt(uv + vec2(0.0, step.y)) - lightAt(uv - vec2(0.0, step.y))));
	vec2 twice = vec2(slope.x * slope.x - slope.y * slope.y, 2.0 * slope.x * slope.y);
	float strength = length(twice);
	twice *= min(2.0, 1.0 / sqrt(strength + 0.0001));
	return vec4(0.5 + 0.5 * clamp(twice, -1.0, 1.0), min(1.0, sqrt(strength)), 1.0);
}`,
	},
	/** Which way the shapes run, as most around a place say. */
	flow: {
		size: 180,
		kernel: `
vec4 effect(vec2 uv) {
	vec2 pixel = 1.0 / vec2(uResX, uResY);
	vec3 sum = textureLod(slopesImage, uv, 0.0).rgb;
	${rings
		.map(
			([x, y, weight]) =>
				`sum += ${weight} * textureLod(slopesImage, uv + vec2(${x}, ${y}) * pixel, 0.0).rgb;`,
		)
		.join("\n	")}
	return vec4(sum / ${(1 + rings.reduce((all, [, , weight]) => all + Number(weight), 0)).toFixed(4)}, 1.0);
}`,
	},
	/** In strokes: each place takes the calmest colour around it, along the shapes. */
	paint: {
		size: 360,
		kernel: `
vec4 effect(vec2 uv) {
	vec2 pixel = 1.0 / vec2(uResX, uResY);
	vec3 flow = flowAt(uv);
	vec2 along = flow.xy * (1.0 + flow.z) * 5.5 * pixel;
	vec2 across = vec2(-flow.y, flow.x) / (1.0 + flow.z) * 5.5 * pixel;
	vec3 middle = calmAt(uv);
	vec3 sum = vec3(0.0);
	float weights = 0.0;
	${sides
		.map(
			([first, second]) => `{
		vec2 first = ${first} * along + ${second} * across;
		vec3 a = calmAt(uv + 0.45 * first);
		vec3 b = calmAt(uv + first);
		vec3 mean = (a + b + middle) / 3.0;
		vec3 spread = (a * a + b * b + middle * middle) / 3.0 - mean * mean;
		float uneven = 900.0 * max(dot(spread, vec3(1.0)), 0.0);
		float weight = 1.0 / (1.0 + uneven * uneven * uneven);
		sum += mean * weight;
		weights += weight;
	}`,
		)
		.join("")}
	return vec4(sum / weights, 1.0);
}`,
	},
	/** Where shapes end, across the way they run. */
	edges: {
		size: 400,
		kernel: `
vec4 effect(vec2 uv) {
	vec3 flow = flowAt(uv);
	vec2 across = vec2(-flow.y, flow.x) / vec2(uResX, uResY);
	float middle = lumaOf(calmAt(uv));
	float narrow = middle;
	float wide = middle;
	${[1, 2, 3, 4]
		.map(
			(far) => `{
		float both = lumaOf(calmAt(uv + ${far}.0 * across) + calmAt(uv - ${far}.0 * across));
		narrow += both * ${Math.exp((-far * far) / 2.4).toFixed(4)};
		wide += both * ${Math.exp((-far * far) / 7).toFixed(4)};
	}`,
		)
		.join("")}
	narrow /= 2.7458;
	wide /= 4.6195;
	return vec4(vec3(clamp(0.5 + 6.0 * (narrow - wide) / (0.25 + wide), 0.0, 1.0)), 1.0);
}`,
	},
	/** The same in long strokes: dark sides of edges are below the half. */
	lines: {
		size: 400,
		kernel: `
vec4 effect(vec2 uv) {
	vec2 pixel = 1.0 / vec2(uResX, uResY);
	float sum = textureLod(edgesImage, uv, 0.0).r;
	vec2 here = flowAt(uv).xy * 1.2;
	vec2 at;
	vec2 next;
	${["here", "-here"]
		.map(
			(ahead) => `{
		vec2 ahead = ${ahead};
		at = uv + ahead * pixel;
		sum += 0.85 * textureLod(edgesImage, at, 0.0).r;
		at += ahead * pixel;
		sum += 0.7 * textureLod(edgesImage, at, 0.0).r;
		next = flowAt(at).xy * 1.2;
		ahead = dot(next, ahead) < 0.0 ? -next : next;
		at += ahead * pixel;
		sum += 0.55 * textureLod(edgesImage, at, 0.0).r;
		at += ahead * pixel;
		sum += 0.4 * textureLod(edgesImage, at, 0.0).r;
		at += ahead * pixel;
		sum += 0.25 * textureLod(edgesImage, at, 0.0).r;
	}`,
		)
		.join("")}
	return vec4(vec3(sum / 6.5), 1.0);
}`,
	},
	/** The hairs of a brush that was drawn along the shapes. */
	bristle: {
		size: 400,
		kernel: `
float hairAt(vec2 uv) { return grainAt(uv * vec2(uResX, uResY) / 1.7); }
vec4 effect(vec2 uv) {
	vec2 pixel = 1.0 / vec2(uResX, uResY);
	float sum = hairAt(uv);
	for (float way = -1.0; way < 2.0; way += 2.0) {
		vec2 at = uv;
		vec2 ahead = flowAt(uv).xy * way;
		for (int i = 1; i < 9; i++) {
			at += ahead * 1.7 * pixel;
			if (i % 3 == 0) {
				vec2 next = flowAt(at).xy;
				ahead = next * (dot(next, ahead) < 0.0 ? -1.0 : 1.0);
			}
			sum += hairAt(at);
		}
	}
	return vec4(vec3(clamp(0.5 + 2.0 * (sum / 17.0 - 0.5), 0.0, 1.0)), 1.0);
}`,
	},
} as const satisfies Record<string, Study>;

export type StudyName = keyof typeof studies;

const studyNames = Object.keys(studies) as StudyName[];

/** What every effect can call; what it doesn't costs nothing. */
export const studyTools = `
${studyNames.map((name) => `uniform highp sampler2D ${name}Image;`).join("\n")}
uniform highp sampler2D lastImage;
uniform float uHasLast;
/** Soft hills between chances, as many as \`hillsAt\` has, for far less. */
float grainAt(vec2 at) { return textureLod(grainImage, 1.0 - abs(mod(at / 256.0, 2.0) - 1.0), 0.0).r; }
vec3 calmAt(vec2 uv) { return textureLod(calmImage, uv, 0.0).rgb; }
vec3 paintAt(vec2 uv) { return textureLod(paintImage, uv, 0.0).rgb; }
/** The way that shapes run, and how clearly; without any it is that of a right hand. */
vec3 flowAt(vec2 uv) {
	vec2 twice = 2.0 * textureLod(flowImage, uv, 0.0).rg - 1.0;
	float clear = min(1.0, 1.6 * length(twice));
	twice -= vec2(0.0, 0.04);
	float c = twice.x * inversesqrt(dot(twice, twice) + 0.000001);
	return vec3(-sign(twice.y) * sqrt(0.5 - 0.5 * c), sqrt(0.5 + 0.5 * c), clear);
}
/** What a style has drawn, as much of it as is wanted. */
vec4 styled(vec2 uv, vec3 drawn) {
	vec4 color = getVideoColor(uv);
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}
float bristleAt(vec2 uv) { return textureLod(bristleImage, uv, 0.0).r; }
/** Drawn lines; more \`detail\` finds finer ones. Where much goes on, only the main ones. */
float inkAt(vec2 uv, float detail) {
	float edge = 0.5 - textureLod(linesImage, uv, 0.0).r;
	float least = mix(0.16, 0.025, detail) + 0.1 * smoothstep(0.5, 1.0, textureLod(flowImage, uv, 0.0).b);
	return smoothstep(least, least + 0.07, edge);
}
`;

const readers: Record<StudyName, RegExp> = {
	grain: /\bgrainAt\s*\(/,
	light: /\blightImage\b/,
	calm: /\bcalmAt\s*\(/,
	slopes: /\bslopesImage\b/,
	flow: /\bflowAt\s*\(|\binkAt\s*\(/,
	paint: /\bpaintAt\s*\(/,
	edges: /\bedgesImage\b/,
	bristle: /\bbristleAt\s*\(/,
	lines: /\binkAt\s*\(|\blinesImage\b/,
};

/** Whether nothing is left of the picture itself: then a smaller one does for the studies. */
export const paintsOver = (kernel: string, intensity: number): boolean =>
	intensity === 1 &&
	/\bstyled\s*\(/.test(kernel) &&
	!/\bgetVideoColor\b/.test(kernel);

/** The studies that a shader reads, each after those that it is made of. */
export function studiesFor(kernel: string): StudyName[] {
	const wanted = new Set<StudyName>();
	const add = (source: string) => {
		for (const name of studyNames)
			if (!wanted.has(name) && readers[name].test(source)) {
				wanted.add(name);
				add(studies[name].kernel);
			}
	};
	add(kernel);
	return studyNames.filter((name) => wanted.has(name));
}
