/*
 * Puts the practice service in front of Vite's development and preview servers, which share the
 * one instance made with the plugin.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Connect, Plugin } from 'vite';
import { practice } from './service.ts';

/** Answers for the distributor's servers behind the application's own address. */
export function practiceService(): Plugin {
  const service = practice();
  const answer = async (
    request: IncomingMessage,
    response: ServerResponse,
    next: Connect.NextFunction,
  ): Promise<void> => {
    if (!request.url?.startsWith('/torvek3/')) return next();
    try {
      // Awaited so that a rejection reaches the catch below.
      await service(request, response);
    } catch (error) {
      // Whoever asked may have gone meanwhile.
      if (!request.socket.destroyed) next(error);
    }
  };
  return {
    name: 'practice-service',
    // Vite would call a function returned from this hook, and the middleware stack is one, hence
    // void.
    configureServer: (server) => void server.middlewares.use(answer),
    configurePreviewServer: (server) => void server.middlewares.use(answer),
  };
}
