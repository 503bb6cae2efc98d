import { z } from "zod";

/** What a tool answers: a sentence, and what programs read. */
interface Answer {
	text: string;
	data?: Record<string, unknown>;
	/** A PNG, in base64. */
	picture?: string;
}

interface Tool<Input = unknown> {
	description: string;
	input: z.ZodType<Input>;
	/** Answers once it has happened. What it throws is read by the agent: a sentence that says what to do. */
	run: (input: Input) => Promise<Answer> | Answer;
}

export interface ToolDescription {
	name: string;
	description: string;
	inputSchema: { type: "object" };
}

export type Outcome = Answer & { isError?: boolean };

/** Lets `run` know its input's type from the schema beside it. */
export const tool = <Input>(tool: Tool<Input>) => tool as Tool;

/** Tools by their names, as agents list and call them. */
export class ToolTable {
	constructor(private readonly tools: Readonly<Record<string, Tool>>) {}

	list(): ToolDescription[] {
		return Object.entries(this.tools).map(([name, { description, input }]) => ({
			name,
			description,
			inputSchema: z.toJSONSchema(input, {
				io: "input",
			}) as ToolDescription["inputSchema"],
		}));
	}

	has(name: string): boolean {
		return Object.hasOwn(this.tools, name);
	}

	/** Never fails: the answer tells what went wrong. */
	async call(name: string, input: unknown = {}): Promise<Outcome> {
		const tool = this.has(name) ? this.tools[name] : undefined;
		if (!tool) return failure(`There is no tool "${name}".`);
		const read = tool.input.safeParse(input);
		if (!read.success)
			return failure(
				`That is no input for ${name}: ${z.prettifyError(read.error)}`,
			);
		try {
			return await tool.run(read.data);
		} catch (error) {
			return failure(error);
		}
	}
}

export const failure = (error: unknown): Outcome => ({
	text: error instanceof Error ? error.message : String(error),
	isError: true,
});
