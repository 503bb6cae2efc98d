// The sun stands behind a corner and sends soft rays through the air.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 from = roundFrom(uv) - roundFrom(vec2(0.86 + 0.03 * sin(uTime * 0.3), 1.04));
	float away = length(from);
	float angle = atan(from.x, -from.y) + 4.0;
	float beams = hillsAt(vec2(angle * 7.0, uTime * 0.22 + 3.0)) * 0.6;
	beams += hillsAt(vec2(angle * 17.0, uTime * 0.3 + 9.0)) * 0.4;
	beams = smoothstep(0.38, 0.86, beams);
	vec3 light = vec3(1.0, 0.84, 0.56) * beams * 0.46 * exp(-0.75 * away) * smoothstep(0.0, 0.3, away);
	light += vec3(1.0, 0.78, 0.48) * 0.9 * exp(-4.6 * away);
	light += vec3(0.04, 0.02, 0.0);
	light = min(light * uIntensity, 1.0);
	vec3 day = mix(color.rgb, color.rgb * vec3(0.98, 0.94, 0.88), uIntensity);
	return vec4(color.a - (color.a - day) * (1.0 - light), color.a);
}
