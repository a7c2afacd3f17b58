import Type, { type Static } from 'typebox';
import { OneOf } from '../fields.ts';

/** What goes and what stays when a person deletes their account. */
export const DeletionPreview = Type.Object({
  removes: Type.Array(OneOf(['sign_in', 'contact', 'pin'])),
  keeps: Type.Array(OneOf(['sales', 'shifts', 'name_on_records'])),
  /** The businesses that close, since nobody else owns them. */
  closes: Type.Array(Type.String()),
});
export type DeletionPreview = Static<typeof DeletionPreview>;

export const DeleteAccount = Type.Object({ pin: Type.Optional(Type.String({ maxLength: 20 })) });
export type DeleteAccount = Static<typeof DeleteAccount>;
