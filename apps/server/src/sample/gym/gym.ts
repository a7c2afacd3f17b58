import type { SampleBusiness } from '../sampleBusiness.ts';
import { addGymClasses } from './classes.ts';
import { addGymCourses } from './courses.ts';
import { addGymMembers } from './members.ts';
import { addGymOffers } from './offers.ts';
import { addGymPacks } from './packs.ts';
import { addGymPastWeeks } from './pastWeeks.ts';
import { addGymPlace } from './place.ts';

/** Its members pay by the month, by the visit, or for sessions ahead. */
export const gym: SampleBusiness = {
  name: 'Studio Gerak',
  owner: { name: 'Ratih Handayani', email: 'ratih@studiogerak.test' },
  staff: [
    ['Maya Anggraini', 'manager'],
    ['Rani Puspita', 'cashier'],
    ['Dian Permatasari', 'waiter'],
  ],
  outlet: {
    name: 'Kemang, Jakarta',
    vertical: 'service',
    business_type: 'gym_fitness',
    address_line1: 'Jl. Kemang Raya 8, Jakarta Selatan',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '06:00',
    closes_at: '22:00',
  },
  toTry: [
    'Open “Kelas”: the class that runs now is there, with who has come.',
    'Open “Check-in” and type “Rina”: she may come in. Then try “Wahyu”.',
    'Choose Rina Sari at the till and tap “Personal Training”: she has paid it ahead.',
  ],
  has: [addGymPlace, addGymOffers, addGymMembers, addGymPacks, addGymCourses, addGymClasses],
  happened: [addGymPastWeeks],
};
