/** Carries what takes long to leave: calls `heard` whenever some of it has left, which `fetch` can't tell. */
export const upload = (url: string, { method, body, signal }: RequestInit, heard: () => void) =>
  new Promise<Response>((answer, fail) => {
    signal?.throwIfAborted();
    const request = new XMLHttpRequest();
    request.open(method!, url);
    request.withCredentials = true;
    request.responseType = 'blob';
    request.upload.onprogress = heard;
    request.onprogress = heard;
    request.onload = () => {
      const reply = request.response as Blob;
      // Some statuses allow no body.
      answer(new Response(reply.size ? reply : null, { status: request.status }));
    };
    request.onerror = request.onabort = () => fail(new Error(`No answer from ${url}`));
    signal?.addEventListener('abort', () => request.abort());
    request.send(body as XMLHttpRequestBodyInit);
  });
