import type { Outlet } from '@meradin/wire/outlet/outlets';
import { refuse } from '../core/refusal.ts';

/** An outlet that takes no appointments has no schedule on which anybody would find one. */
export function refuseWithoutModule({ modules = [] }: Outlet): void {
  if (!modules.includes('booking')) refuse(422, 'module_off');
}
