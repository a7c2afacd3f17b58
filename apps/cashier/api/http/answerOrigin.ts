import type { ApiErrorBody } from './apiError';

/** Whether the Meradin server answered, and not a hotel's login page or a proxy on the way. */
export function cameFromApi(answer: Response, refusal?: ApiErrorBody): boolean {
  if (answer.headers.has('X-Request-ID')) return true;
  if (!answer.ok) return typeof refusal?.error === 'string';
  return !answer.headers.get('Content-Type')?.includes('text/html');
}
