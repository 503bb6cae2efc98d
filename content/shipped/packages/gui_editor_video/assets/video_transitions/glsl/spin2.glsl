// The camera spins around, and the next clip stands still.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = sin(progress * 3.1416);
	float blur = 0.03 * speed;
	float start = unevenAt(uv);
	float angle = (progress < 0.5 ? way : way - 1.0) * 3.1416 + blur * (start - 9.0);
	vec2 at = turned(roundFrom(uv) / (1.0 + 0.5 * speed), angle);
	vec2 turn = vec2(cos(blur), sin(blur));
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 18; i++) {
		vec2 there = mirrored(backFrom(at));
		sum += progress < 0.5 ? getFromColor(there) : getToColor(there);
		at = vec2(turn.x * at.x - turn.y * at.y, turn.y * at.x + turn.x * at.y);
	}
	return sum / 18.0;
}
