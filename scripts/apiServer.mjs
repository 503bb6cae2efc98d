/** Lets the development server answer with the same code as the real one. */
export function apiServer() {
	return {
		name: "api-server",
		configureServer(server) {
			server.middlewares.use(async (request, response, next) => {
				try {
					const { answerRequest } = await server.ssrLoadModule(
						"/server/answerRequest.ts",
					);
					if (!(await answerRequest(request, response))) next();
				} catch (error) {
					next(error);
				}
			});
		},
	};
}
