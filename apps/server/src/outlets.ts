/*
 * Declares the table of outlets with a lookup by id, and one route that lists its rows for
 * accounts, staff and devices.
 */
import { Outlet, OutletList } from '@meradin/wire/outlets';
import { resource } from './core/resource.ts';
import { table } from './core/table.ts';

export const outlets = table('outlets', Outlet, { lookups: [['id']] });

export const outletRoutes = resource('outlets', (route) => {
  route.get('/v1/outlets', { answer: OutletList, who: ['account', 'staff', 'device'] }, ({ db }) => ({
    outlets: db.list(outlets),
  }));
});
