// Sun past a palm: its leaves throw soft shadows over the picture.
float palmLeaf(vec2 place, float blur) {
	place.y -= 0.22 * place.x * place.x;
	float along = clamp(place.x / 1.15, 0.0, 1.0);
	float away = abs(place.y);
	float reach = 0.4 * pow(sin(3.1416 * min(along * 0.9 + 0.1, 1.0)), 0.6);
	float blade = abs(fract((place.x - away * 0.75) * 13.0 + (place.y > 0.0 ? 0.5 : 0.0)) - 0.5);
	float wide = 0.36 * (1.0 - away / max(reach, 0.001));
	float leaf = smoothstep(blur * 6.0, -blur * 6.0, blade - wide) * smoothstep(reach, reach * 0.8, away);
	float rib = smoothstep(0.008 + blur, 0.008 - blur, away);
	return max(leaf, rib) * smoothstep(0.0, 0.03, place.x) * smoothstep(1.15, 1.0, place.x);
}

vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	float shade = palmLeaf(turned(place - vec2(-side.x - 0.08, -side.y * 0.12), -0.3), 0.014) * 0.9;
	shade = max(shade, palmLeaf(turned(place - vec2(side.x + 0.12, side.y + 0.02), 2.75), 0.024) * 0.72);
	shade = max(shade, palmLeaf(turned(place - vec2(side.x + 0.1, -side.y * 0.62), 3.0), 0.03) * 0.75);
	vec3 dark = color.rgb * vec3(0.62, 0.64, 0.72);
	vec3 lit = color.a - (color.a - color.rgb * vec3(1.05, 1.0, 0.88)) * (1.0 - vec3(0.15, 0.09, 0.01));
	return vec4(mix(color.rgb, mix(lit, dark, shade), uIntensity), color.a);
}
