import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { requireOwnRight } from '../core/ownRight.ts';
import { type Resource, resource } from '../core/resource.ts';

export const readsMenu: Callers = {
  everybody: 'Every till keeps the whole menu, also for when it is offline.',
};

/** Routes of the menu. The tills hear of each write, and only once, though it may touch hundreds of items. */
export function menuRoutes(...[name, declare]: Parameters<typeof resource>): Resource {
  const { routes } = resource(name, declare);
  return {
    name,
    routes: routes.map((route) => {
      if (route.reach !== 'business' || route.method === 'GET') return route;
      const who = route.options.who as Callers;
      const handle = route.handle as (call: BusinessCall) => unknown;
      const write = (call: BusinessCall) => {
        if ('can' in who) requireOwnRight(call, who.can);
        return handle(call);
      };
      return { ...route, options: { ...route.options, tells: 'catalog_changed' }, handle: write };
    }),
  };
}
