import { z } from "zod";

/*
 * To write down what is wrong with something takes longer than to see that it is. Whoever sends
 * thousands of mistakes on purpose would keep all others waiting: the first ones are enough.
 */

/** More entries than that nothing of ours has. */
const mostEntries = 100;

const isSmall = (value: unknown): boolean =>
	typeof value === "object" &&
	value !== null &&
	Object.keys(value).length <= mostEntries;

/** A `z.record` that looks into nothing with more entries than anybody needs. */
export const smallRecord = <
	Key extends z.core.$ZodRecordKey,
	Value extends z.ZodType,
>(
	key: Key,
	value: Value,
) =>
	z
		.custom<Record<string, z.input<Value>>>(isSmall)
		.pipe(
			z.record(key, value) as unknown as z.ZodType<
				Record<string, z.output<Value>>,
				Record<string, z.input<Value>>
			>,
		);

/** A `z.array` that looks no further than to the first item with a mistake. */
export const listOf = <Item extends z.ZodType>(item: Item, most: number) =>
	z
		.array(z.unknown())
		.max(most)
		.transform((values, context) => {
			const items: z.output<Item>[] = [];
			for (const [at, value] of values.entries()) {
				const { data, error } = item.safeParse(value);
				if (error) {
					const [first] = error.issues;
					context.issues.push({
						code: "custom",
						input: value,
						path: [at, ...(first?.path ?? [])],
						message: first?.message,
					});
					return z.NEVER;
				}
				items.push(data as z.output<Item>);
			}
			return items;
		});
