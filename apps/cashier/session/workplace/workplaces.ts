import type { Workplace, WorkplaceList } from '@meradin/wire/session/me';
import { apiFetch } from '../../api/http/client';

/** The businesses and outlets of the account, whoever works the till. */
export async function fetchWorkplaces(): Promise<Workplace[]> {
  const { workplaces } = await apiFetch<WorkplaceList>('/v1/me/workplaces', {
    sessionScoped: true,
    revalidateBootReuse: true,
  });
  return workplaces ?? [];
}

export const isChoosable = ({ suspended, outlets }: Workplace): boolean => !suspended && outlets.length > 0;
