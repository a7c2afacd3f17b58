import { rentalCourtWindows } from './courtSports.ts';
import { rentalFitWindows } from './fitWindows.ts';
import { openingHoursOf, type RentalSetupDraft } from './setupDraft.ts';
import { rentalTemplate } from './templates.ts';
import { unitPrefixOf } from './unitNames.ts';

/** Makes a kind the courts of a sport, with its name and what an hour usually costs; null makes it any kind again. */
export function setCourtSport(
  draft: RentalSetupDraft,
  kind: string,
  court: { name: string; sport: string } | null,
): void {
  const entry = draft.kinds.find((each) => each.kind === kind);
  if (!entry) return;
  const before = entry.label?.sport;
  if (court) entry.label = court;
  else delete entry.label;
  for (const kelas of draft.kelas.filter((each) => each.kind === kind)) {
    const prefixWith = (sport?: string) => `${unitPrefixOf(kind, kelas.key.slice(kind.length + 1), sport)} `;
    const [from, to] = [prefixWith(before), prefixWith(court?.sport)];
    // Names that somebody has typed stay.
    kelas.unitNames = kelas.unitNames.map((name) =>
      name.startsWith(from) ? to + name.slice(from.length) : name,
    );
  }
  for (const { key } of draft.kelas.filter((each) => each.kind === kind && !draft.follows[each.key])) {
    const usual = rentalTemplate(kind).kelas.find((each) => key === `${kind}:${each.key}`)?.windows ?? [];
    const windows = court ? rentalCourtWindows(court.sport) : usual;
    draft.windows[key] = rentalFitWindows(windows, openingHoursOf(draft), draft.dayCutoffMin);
  }
}
