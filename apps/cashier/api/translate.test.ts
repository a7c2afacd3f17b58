/*
 * Checks, with the HTTP client mocked, what offersTranslation remembers.
 */
import { expect, test, vi } from 'vitest';
import { ApiError } from './http/apiError';
import { apiSend } from './http/client';
import { offersTranslation } from './translate';

vi.mock('./http/client');

// The timeout answers true and is forgotten; the 503 answers false to both later calls through one
// shared promise, so three questions cost two requests.
test('asks the server once whether it translates, and again when there was no answer', async () => {
  vi.mocked(apiSend)
    .mockRejectedValueOnce(Object.assign(new ApiError('api /v1/translate: timed out'), { noAnswer: true }))
    .mockRejectedValueOnce(new ApiError('api /v1/translate: 503 Service Unavailable', 503));
  expect(await offersTranslation()).toBe(true);
  expect(await Promise.all([offersTranslation(), offersTranslation()])).toEqual([false, false]);
  expect(apiSend).toHaveBeenCalledTimes(2);
});
