import type { SampleBusiness } from '../sampleBusiness.ts';
import { addDropOffs } from './dropOffs.ts';
import { addLaundryPlace } from './place.ts';
import { addWashes } from './washes.ts';

/** It washes by the kilogram and by the piece. What goes into a wash is counted. */
export const laundry: SampleBusiness = {
  name: 'Cuci Melati',
  owner: { name: 'Sri Wahyuni', email: 'sri@cucimelati.test' },
  staff: [
    ['Bayu Saputra', 'manager'],
    ['Nita Lestari', 'cashier'],
  ],
  outlet: {
    name: 'Tebet, Jakarta',
    vertical: 'service',
    business_type: 'laundry_kiloan',
    address_line1: 'Jl. Tebet Timur Dalam 21, Jakarta Selatan',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '07:00',
    closes_at: '21:00',
    modules: ['titipan', 'jual_per_kg'],
  },
  toTry: [
    'Open “Titipan” on the left and type 0142: Bu Rina comes for three bags and pays the rest.',
    'Weigh a wash under “Kasir”, switch to “Titipan” and take it in: the paper says when it is ready.',
  ],
  has: [addLaundryPlace, addWashes],
  happened: [addDropOffs],
};
