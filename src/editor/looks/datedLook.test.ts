import { expect, test } from "vitest";
import { datedName, datedShader } from "./datedLook.ts";
import { effectAsset } from "./effectAssets.ts";

const printsDay = "vec3 day = vec3(takenOn);";

test("a look that prints the day keeps the one on which it was chosen", () => {
	const name = datedName("digicam.glsl", printsDay, new Date(2026, 6, 4));
	expect(datedShader(printsDay, `cache/effects/${name}`)).toBe(
		`#define takenOn ivec3(26, 7, 4)\n${printsDay}`,
	);
	expect(effectAsset(name)).toBe(effectAsset("digicam.glsl"));
});

test("all others are left alone, and so are names without a day", () => {
	const plain = "vec4 effect(vec2 uv) { return vec4(1.0); }";
	expect(datedName("snow.glsl", plain)).toBe("snow.glsl");
	expect(datedShader(plain, "snow.26-7-4.glsl")).toBe(plain);
	expect(datedShader(printsDay, "digicam.glsl")).toBe(printsDay);
});
