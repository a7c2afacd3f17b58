import { pricesOf } from '../catalog/priceThen.ts';
import type { Db } from '../core/store/store.ts';
import { classEnrolments, classSessions, type EnrolmentRow, type SessionRow } from './rows.ts';

/** What a place in a class costs, by when it was taken. Once the class has begun, it costs what it did then. */
export function placePrices(
  db: Db,
  { class_item_id, starts_at }: Pick<SessionRow, 'class_item_id' | 'starts_at'>,
): (takenAt: string) => number {
  const priceAt = class_item_id ? pricesOf(db, class_item_id) : () => 0;
  return (takenAt) => priceAt(takenAt < starts_at ? takenAt : starts_at);
}

export const takenAt = ({ created_at, status_at }: EnrolmentRow): string => created_at ?? status_at;

/** What somebody was told who pays for their place with that item now; nothing where it isn't what the class costs. */
export function promisedForPlace(db: Db, enrolmentId: string, itemId: string): number[] {
  const place = db.find(classEnrolments, enrolmentId);
  const session = place && db.find(classSessions, place.class_session_id);
  return session?.class_item_id === itemId ? [placePrices(db, session)(takenAt(place!))] : [];
}
