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
	"1.0, 0.3",
	"-0.3, 1.0",
	"-1.0, -0.3",
	"0.3, -1.0",
	"1.6, 1.9",
	"-1.9, 1.6",
	"-1.6, -1.9",
	"1.9, -1.6",
].map((place) => place.split(", "));
/** Seven ways away from a pixel. */
const sides = Array.from({ length: 7 }, (_, i) =>
	[Math.cos, Math.sin].map((part) => part((i * 2 * Math.PI) / 7).toFixed(4)),
);

/** Rings around a pixel, and how much they count: out of focus in one go. */
const rings = [2, 4.4].flatMap((far, ring) =>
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
	/** How much the picture has to be lit up, as a power of its light: all of it is one colour. */
	light: {
		size: 1,
		kernel: `
vec4 effect(vec2 uv) {
	float sum = 0.0;
	for (int i = 0; i < 400; i++) {
		vec2 at = (vec2(i % 20, i / 20) + 0.5) / 20.0;
		sum += sqrt(lumaOf(getVideoColor(at).rgb));
	}
	float all = clamp(sum / 400.0, 0.05, 0.95);
	return vec4(vec3(clamp(log(0.6) / log(all), 0.42, 1.0)), 1.0);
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
	float lift = texelFetch(lightImage, ivec2(0), 0).r;
	float noise = lift * lift;
	vec3 middle = getVideoColor(uv).rgb;
	float alike = 60.0 / (0.2 + lumaOf(middle));
	vec3 sum = middle;
	float weights = 1.0;
	${around
		.map(
			([x, y]) => `{
		vec3 near = textureLod(inputPixels, uv + vec2(${x}, ${y}) * pixel, 0.0).rgb;
		vec3 apart = near - middle;
		float weight = 1.0 / (1.0 + alike * dot(apart, apart));
		weight *= weight;
		sum += near * weight;
		weights += weight;
	}`,
		)
		.join("")}
	vec3 now = pow(sum / weights, vec3(lift));
	vec3 before = texelFetch(lastImage, ivec2(gl_FragCoord.xy), 0).rgb;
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
	vec3 middle = textureLod(calmPixels, uv, 0.0).rgb;
	float square = dot(middle, middle);
	vec3 sum = vec3(0.0);
	float weights = 0.0;
	${sides
		.map(
			([first, second]) => `{
		vec2 first = ${first} * along + ${second} * across;
		vec3 a = textureLod(calmPixels, uv + 0.45 * first, 0.0).rgb;
		vec3 b = textureLod(calmPixels, uv + first, 0.0).rgb;
		vec3 mean = (a + b + middle) / 3.0;
		float spread = (dot(a, a) + dot(b, b) + square) / 3.0 - dot(mean, mean);
		float uneven = 900.0 * max(spread, 0.0);
		float weight = 1.0 / (1.0 + uneven * uneven * uneven);
		sum += mean * weight;
		weights += weight;
	}`,
		)
		.join("")}
	return vec4(sum / weights, 1.0);
}`,
	},
	/** Where shapes end, across the way they run: what a narrow look sees more of than a wide one. */
	edges: {
		size: 360,
		kernel: `
float bothAt(vec2 uv, vec2 across) { return lumaOf(calmAt(uv + across) + calmAt(uv - across)); }
vec4 effect(vec2 uv) {
	vec3 flow = flowAt(uv);
	vec2 across = vec2(-flow.y, flow.x) / vec2(uResX, uResY);
	float middle = lumaOf(calmAt(uv));
	float near = bothAt(uv, 0.9 * across);
	float far = bothAt(uv, 2.5 * across);
	float edge = 0.148 * middle + 0.0523 * near - 0.1263 * far;
	float wide = 0.2164 * middle + 0.1877 * near + 0.2041 * far;
	return vec4(vec3(clamp(0.5 + 6.0 * edge / (0.25 + wide), 0.0, 1.0)), 1.0);
}`,
	},
	/**
	 * The dark sides of edges in long strokes, above a fourth; where much goes on, only the main
	 * ones. The paint lies beside them, so that whoever draws both looks once.
	 */
	lines: {
		size: 360,
		kernel: `
float edgeAt(vec2 uv) { return textureLod(edgesImage, uv, 0.0).r; }
vec4 effect(vec2 uv) {
	vec2 pixel = 1.0 / vec2(uResX, uResY);
	float sum = edgeAt(uv);
	vec2 here = flowAt(uv).xy;
	vec2 at;
	vec2 next;
	${["here", "-here"]
		.map(
			(ahead) => `{
		vec2 ahead = ${ahead};
		at = uv + 1.6 * ahead * pixel;
		sum += 1.55 * edgeAt(at);
		next = flowAt(at).xy;
		at += (dot(next, ahead) < 0.0 ? -2.5 : 2.5) * next * pixel;
		sum += 1.2 * edgeAt(at);
	}`,
		)
		.join("")}
	float busy = smoothstep(0.5, 1.0, textureLod(flowPixels, uv, 0.0).b);
	float line = 0.5 - sum / 6.5 - 0.1 * busy;
	return vec4(textureLod(paintPixels, uv, 0.0).rgb, 0.25 + 2.0 * line);
}`,
	},
	/** Short hairs that lie along the shapes. */
	hair: {
		size: 360,
		kernel: `
float chanceHere(vec2 uv) { return grainAt(uv * vec2(uResX, uResY) / 1.5); }
vec4 effect(vec2 uv) {
	vec2 ahead = 1.5 * flowAt(uv).xy / vec2(uResX, uResY);
	float sum = chanceHere(uv)
		+ chanceHere(uv + ahead) + chanceHere(uv - ahead)
		+ chanceHere(uv + 2.0 * ahead) + chanceHere(uv - 2.0 * ahead);
	return vec4(vec3(sum / 5.0), 1.0);
}`,
	},
	/** The hairs of a brush that was drawn along the shapes, and how clearly those run. */
	bristle: {
		size: 360,
		kernel: `
float hairAt(vec2 uv) { return textureLod(hairImage, uv, 0.0).r; }
vec4 effect(vec2 uv) {
	vec3 flow = flowAt(uv);
	vec2 ahead = 7.5 * flow.xy / vec2(uResX, uResY);
	float sum = hairAt(uv) + hairAt(uv + ahead) + hairAt(uv - ahead);
	return vec4(clamp(0.5 + 2.0 * (sum / 3.0 - 0.5), 0.0, 1.0), flow.z, 0.0, 1.0);
}`,
	},
	/** The same, and how they catch a light from above. */
	relief: {
		size: 360,
		kernel: `
vec4 effect(vec2 uv) {
	vec2 side = vec2(-0.0016, 0.0016) * shortSide / vec2(uResX, uResY);
	float shine = bristleAt(uv + side) - bristleAt(uv - side);
	return vec4(textureLod(bristlePixels, uv, 0.0).rg, 0.5 + 1.35 * shine, 1.0);
}`,
	},
} as const satisfies Record<string, Study>;

export type StudyName = keyof typeof studies;

const studyNames = Object.keys(studies) as StudyName[];

/** What every effect can call; what it doesn't costs nothing. */
export const studyTools = `
${studyNames.map((name) => `uniform highp sampler2D ${name}Image;`).join("\n")}
// The same pictures, each place in the colour of the pixel that it lies in.
${["input", ...studyNames].map((name) => `uniform highp sampler2D ${name}Pixels;`).join("\n")}
uniform highp sampler2D lastImage;
uniform float uHasLast;
/** Soft hills between chances, as many as \`hillsAt\` has, for far less. */
vec3 grainsAt(vec2 at) { return textureLod(grainImage, 1.0 - abs(mod(at / 256.0, 2.0) - 1.0), 0.0).rgb; }
float grainAt(vec2 at) { return grainsAt(at).r; }
vec3 calmAt(vec2 uv) { return textureLod(calmImage, uv, 0.0).rgb; }
vec3 paintAt(vec2 uv) { return textureLod(paintImage, uv, 0.0).rgb; }
/** The way that shapes run, and how clearly; without any it is that of a right hand. */
vec3 flowAt(vec2 uv) {
	vec2 twice = 2.0 * textureLod(flowPixels, uv, 0.0).rg - 1.0;
	float clear = min(1.0, 1.6 * length(twice));
	twice -= vec2(0.0, 0.04);
	float c = twice.x * inversesqrt(dot(twice, twice) + 0.000001);
	return vec3(-sign(twice.y) * sqrt(0.5 - 0.5 * c), sqrt(0.5 + 0.5 * c), clear);
}
/** The hairs of a brush. */
float bristleAt(vec2 uv) { return textureLod(bristleImage, uv, 0.0).r; }
/** The same, how clearly the shapes run there, and how much light the paint catches. */
vec3 reliefAt(vec2 uv) { return textureLod(reliefImage, uv, 0.0).rgb - vec3(0.0, 0.0, 0.5); }
/** What \`paintAt\` gives, and a line for \`inkOf\`. */
vec4 sketchAt(vec2 uv) { return textureLod(linesImage, uv, 0.0); }
/** Drawn lines; more \`detail\` finds finer ones. */
float inkOf(float line, float detail) {
	float least = 0.25 + 2.0 * mix(0.16, 0.025, detail);
	return smoothstep(least, least + 0.14, line);
}
float inkAt(vec2 uv, float detail) { return inkOf(sketchAt(uv).a, detail); }
`;

const readers: Record<StudyName, RegExp> = {
	grain: /\bgrains?At\s*\(/,
	light: /\blightImage\b/,
	calm: /\bcalm(At|Pixels)\b/,
	slopes: /\bslopesImage\b/,
	flow: /\bflowAt\s*\(/,
	paint: /\bpaint(At|Pixels)\b/,
	edges: /\bedgesImage\b/,
	hair: /\bhairImage\b/,
	bristle: /\bbristleAt\s*\(/,
	relief: /\breliefAt\s*\(/,
	lines: /\b(ink|sketch)At\s*\(/,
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
