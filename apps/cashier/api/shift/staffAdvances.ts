import type { StaffAdvances } from '@meradin/wire/shift/tillMovements';
import { apiFetch } from '../http/client';

export type AdvanceBalance = StaffAdvances['people'][number];

export const fetchStaffAdvances = async (): Promise<AdvanceBalance[]> =>
  (await apiFetch<StaffAdvances>('/v1/pengeluaran/staff-advances')).people;
