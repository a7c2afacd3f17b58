import { prepareRequest } from '../http/request';
import { apiUrl } from '../http/serverAddress';
import { noteServerClock } from '../http/serverClock';
import { parseFrames, type StreamFrame } from './parseFrames';

/** The request keeps all the text that it has received. */
const MAX_CHARACTERS = 1_000_000;

export interface StreamListener {
  /** Something came, if only a sign of life. */
  received: (frames: StreamFrame[]) => void;
  /** "refused": something else answered. "full": time for a fresh request. "cut": the line is gone. */
  ended: (how: 'refused' | 'full' | 'cut') => void;
}

/** Follows an event stream until it ends, or until the function that this returns is called. */
export function openEventStream(path: string, listener: StreamListener): () => void {
  // Neither phones nor older browsers give a `fetch` body piece by piece, and an EventSource sends no headers.
  const request = new XMLHttpRequest();
  let read = 0;
  let rest = '';

  function close() {
    request.onreadystatechange = null;
    request.onprogress = null;
    request.onloadend = null;
    request.abort();
  }
  function end(how: 'refused' | 'full' | 'cut') {
    close();
    listener.ended(how);
  }

  request.onreadystatechange = () => {
    if (request.readyState !== XMLHttpRequest.HEADERS_RECEIVED) return;
    noteServerClock({ headers: { get: (name) => request.getResponseHeader(name) } });
    if (!isEventStreamAnswer(request)) end('refused');
  };
  request.onprogress = () => {
    const { responseText } = request;
    const parsed = parseFrames(rest + responseText.slice(read));
    read = responseText.length;
    rest = parsed.rest;
    listener.received(parsed.frames);
    if (read > MAX_CHARACTERS) end('full');
  };
  request.onloadend = () => end('cut');

  const { headers } = prepareRequest(path, { headers: { Accept: 'text/event-stream' } });
  request.open('GET', apiUrl() + path);
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
  request.send();
  return close;
}

function isEventStreamAnswer(request: XMLHttpRequest): boolean {
  const type = request.getResponseHeader('Content-Type') ?? '';
  return request.status === 200 && type.toLowerCase().includes('text/event-stream');
}
