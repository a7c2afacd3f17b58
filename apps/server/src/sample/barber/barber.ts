import type { SampleBusiness } from '../sampleBusiness.ts';
import { addBookings } from './bookings.ts';
import { addDeal } from './deal.ts';
import { addPastWork } from './pastWork.ts';
import { addPeople } from './people.ts';
import { addBarberPlace } from './place.ts';
import { addQueue } from './queue.ts';
import { addServices } from './services.ts';

/** Four people cut hair here, and live on what they earn of it. */
export const barber: SampleBusiness = {
  name: 'Barber Serambi',
  owner: { name: 'Hendra Wijaya', email: 'hendra@barberserambi.test' },
  staff: [
    ['Dimas Prakoso', 'manager'],
    ['Rani Puspita', 'cashier'],
  ],
  outlet: {
    name: 'Cikini, Jakarta',
    vertical: 'service',
    business_type: 'barbershop',
    address_line1: 'Jl. Cikini Raya 17, Jakarta Pusat',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '09:00',
    closes_at: '21:00',
    modules: ['antrian', 'booking'],
  },
  has: [addBarberPlace, addServices, addPeople, addDeal],
  happened: [addPastWork, addQueue, addBookings],
  toTry: [
    'Tap the chair of somebody who is free, sell a cut, and see it under “Petugas & komisi” in the settings.',
    'Under “Antrean”, call the next customer: the ticket opens with their name and their wish.',
  ],
};
