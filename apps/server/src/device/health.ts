import { Health } from '@meradin/wire/device/health';
import { declared } from '../core/resource.ts';

export const healthRoutes = declared('health', (route) => {
  route.open.get('/v1/health', { who: { anyone: 'Says nothing but that it runs.' }, answer: Health }, () => ({
    status: 'ok' as const,
  }));
});
