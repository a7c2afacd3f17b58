import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Role } from '@meradin/wire/team/users';
import type { SampleShop } from './sampleShop.ts';

export interface SampleBusiness {
  name: string;
  owner: { name: string; email: string };
  staff: [name: string, role: Role][];
  outlet: Pick<Outlet, 'name' | 'vertical'> & Partial<Outlet>;
  /** What a newcomer can try, printed below the PINs. */
  toTry?: readonly string[];
  /** What it has, in the order in which it is made. */
  has: readonly ((shop: SampleShop) => void)[];
  /** What has happened there by the first start. Tests and journeys begin without it. */
  happened: readonly ((shop: SampleShop) => void)[];
}
