import type { RentalConfigOp } from '@meradin/domain/rental/config';
import type { RentalPage } from './settingsPage';

const PAGES: Record<string, RentalPage> = {
  category: 'aturan',
  kelas: 'unitHarga',
  unit: 'unitHarga',
  holiday: 'outlet',
  outlet_hours: 'outlet',
  outlet_settings: 'outlet',
  outlet_tax: 'outlet',
  package: 'paketKuota',
  kuota_product: 'paketKuota',
};

/** Where an operation that the server refuses can be put right. */
export const pageOfOp = ({ op }: RentalConfigOp): RentalPage => PAGES[op.slice(0, op.indexOf('.'))] ?? 'home';
