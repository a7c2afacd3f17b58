import type { SampleBusiness } from '../sampleBusiness.ts';
import { addGrill } from './grill.ts';
import { addHallMenu } from './menu.ts';
import { addTimeOffers } from './offers.ts';
import { addPastGames } from './pastGames.ts';
import { addHallPlace } from './place.ts';
import { addHallPlan } from './plan.ts';
import { addPrepaidHours } from './prepaid.ts';
import { addHallRentals } from './rentals.ts';
import { addTonight } from './tonight.ts';
import { addWebBooking } from './webBooking.ts';

/** Billiard tables and karaoke rooms by the hour, with a kitchen. Open all day, so that there is always a price. */
export const hall: SampleBusiness = {
  name: 'Senja Biliar & Karaoke',
  owner: { name: 'Tigor Siregar', email: 'tigor@senjabiliar.test' },
  staff: [
    ['Lina Marlina', 'manager'],
    ['Joko Susilo', 'cashier'],
    ['Wulan Sari', 'cashier'],
  ],
  outlet: {
    name: 'Cikini, Jakarta',
    vertical: 'fnb',
    business_type: 'billiard',
    address_line1: 'Jl. Cikini Raya 40, Jakarta Pusat',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '00:00',
    closes_at: '00:00',
  },
  has: [addHallPlace, addHallMenu, addGrill, addHallRentals, addPrepaidHours, addTimeOffers],
  happened: [addPastGames, addTonight, addWebBooking, addHallPlan],
};
