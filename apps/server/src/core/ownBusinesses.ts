import type { Store } from './store/store.ts';

/** Who works here for real, whoever came first at the front: the samples only try things out. */
export const ownBusinesses = (store: Store): { id: string; name: string }[] =>
  store
    .statement('SELECT id, display_name FROM tenants WHERE is_sample IS NOT 1 ORDER BY created_at, id')
    .all()
    .map(([id, name]) => ({ id, name }));

/** Whose server it is: others who open a business here are its guests. */
export const firstBusiness = (store: Store): string | undefined => ownBusinesses(store)[0]?.id;
