import type { RentalConfig, RentalKelas } from '../config.ts';
import { termsWindow } from '../price/termsWindow.ts';
import { RentalPriceError, type RentalPriceWindow } from '../types.ts';
import { type RentalKelasRules, rentalResolveKelasPrices } from './kelasPrices.ts';

type HasKelas = Pick<RentalConfig, 'kelas'>;

/**
 * Works out every price that comes from another class or from a member discount, so that what is stored is what guests
 * pay. `before` is the configuration that the changes began with: a class whose hours were those of the class it follows
 * takes over that one's new hours. `unsettled` names the categories whose prices make no sense; they stay as given.
 */
export function rentalSettledConfig<Config extends HasKelas>(
  before: HasKelas,
  after: Config,
): { config: Config; unsettled: string[] } {
  const led = withLeadersHours(before.kelas, after.kelas);
  const categories = [...new Set(led.map((each) => each.category_id))];
  const unsettled: string[] = [];
  const settled = new Map<string, RentalKelas>();
  // One by one, so that a slip among the billiard tables doesn't stop the prices of the karaoke rooms.
  for (const category of categories) {
    const ofCategory = led.filter((each) => each.category_id === category);
    const resolved = resolvedOrNull(ofCategory);
    if (!resolved) unsettled.push(category);
    for (const kelas of resolved ?? ofCategory) settled.set(kelas.id, kelas);
  }
  return { config: { ...after, kelas: led.map((each) => settled.get(each.id) ?? each) }, unsettled };
}

function resolvedOrNull(kelas: readonly RentalKelas[]): RentalKelas[] | null {
  try {
    const rules = rentalResolveKelasPrices(kelas.map(rulesOf));
    return kelas.map((each, index) => ({
      ...each,
      windows: each.windows.map((window, at) => {
        const priced = rules[index]?.windows[at];
        if (!priced) return window;
        return {
          ...window,
          price_per_hour: priced.pricePerHour,
          member_price_per_hour: priced.memberPricePerHour,
        };
      }),
    }));
  } catch (error) {
    if (error instanceof RentalPriceError) return null;
    throw error;
  }
}

function rulesOf(kelas: RentalKelas): RentalKelasRules {
  return {
    id: kelas.id,
    memberOffset: kelas.member_offset ?? null,
    followsKelasId: kelas.follows_kelas_id ?? null,
    followsOffset: kelas.follows_offset ?? null,
    windows: kelas.windows.map((window) => ({
      ...termsWindow(window),
      priceManual: window.price_manual ?? false,
      memberManual: window.member_manual ?? false,
    })),
  };
}

function withLeadersHours(before: readonly RentalKelas[], after: readonly RentalKelas[]): RentalKelas[] {
  const was = new Map(before.map((each) => [each.id, each]));
  const now = new Map(after.map((each) => [each.id, each]));
  const done = new Map<string, RentalKelas>();
  return after.map((each) => follow(each, []));

  function follow(kelas: RentalKelas, followers: readonly string[]): RentalKelas {
    const known = done.get(kelas.id);
    if (known) return known;
    const given = now.get(kelas.follows_kelas_id ?? '');
    let result = kelas;
    // A circle is for the price rules to refuse.
    if (given && !followers.includes(given.id) && given.id !== kelas.id) {
      const leader = follow(given, [...followers, kelas.id]);
      const old = was.get(leader.id);
      if (old && !sameBands(old.windows, leader.windows) && sameBands(old.windows, kelas.windows)) {
        result = { ...kelas, windows: leader.windows.map((window) => adopted(window, kelas.windows)) };
      }
    }
    done.set(kelas.id, result);
    return result;
  }
}

/** Whether two price lists divide the week alike, whatever an hour costs. */
function sameBands(a: readonly RentalPriceWindow[], b: readonly RentalPriceWindow[]): boolean {
  const [bandsA, bandsB] = [a, b].map((windows) => windows.map(bandOf).sort().join());
  return bandsA === bandsB;
}

const bandOf = ({ name, ...window }: RentalPriceWindow) => `${JSON.stringify(name)} ${slotOf(window)}`;

const slotOf = (window: Omit<RentalPriceWindow, 'name'>) =>
  [window.kind, window.days, window.start_min, window.end_min, window.is_holiday, window.is_holiday_eve].join(
    ' ',
  );

/** The leader's window in the follower's list, with what was typed there by hand. */
function adopted(window: RentalPriceWindow, own: readonly RentalPriceWindow[]): RentalPriceWindow {
  const match =
    own.find((each) => slotOf(each) === slotOf(window)) ??
    own.find((each) => each.name === window.name && each.is_holiday === window.is_holiday);
  const price_manual = match?.price_manual ?? false;
  return {
    ...window,
    price_per_hour: match && price_manual ? match.price_per_hour : window.price_per_hour,
    price_manual,
    member_price_per_hour: match?.member_price_per_hour ?? null,
    member_manual: match?.member_manual ?? false,
  };
}
