/*
 * Answers a fixed `ok` without reading the store, so it shows only that the server responds.
 */
import { Health } from '@meradin/wire/device/health';
import { resource } from '../core/resource.ts';

export const healthRoutes = resource('health', (route) => {
  route.open.get('/v1/health', { who: { anyone: 'Says nothing but that it runs.' }, answer: Health }, () => ({
    status: 'ok' as const,
  }));
});
