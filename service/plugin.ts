import type { Connect, Plugin } from 'vite';

/** Answers for the distributor's servers behind the application's own address. */
export function practiceService(): Plugin {
  const answer: Connect.NextHandleFunction = (request, response, next) => {
    if (!request.url?.startsWith('/torvek3/')) return next();
    response.statusCode = 404;
    response.end();
  };
  return {
    name: 'practice-service',
    configureServer: (server) => void server.middlewares.use(answer),
    configurePreviewServer: (server) => void server.middlewares.use(answer),
  };
}
