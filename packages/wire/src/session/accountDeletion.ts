import Type, { type Static } from 'typebox';
import { OneOf } from '../fields.ts';
import { CodeProof } from './otp.ts';

/** What goes and what stays when a person deletes their account, or with a PIN only their place in one business. */
export const DeletionPreview = Type.Object({
  removes: Type.Array(OneOf(['sign_in', 'contact', 'pin'])),
  keeps: Type.Array(OneOf(['sales', 'shifts', 'name_on_records'])),
  /** The businesses that close, since nobody else owns them. */
  closes: Type.Array(Type.String()),
  /** Shifts that still run there: with the business, their tills close. */
  open_shifts: Type.Optional(
    Type.Array(Type.Object({ outlet_name: Type.String(), cashier_name: Type.String() })),
  ),
  /** Tills there that may hold sales which the server doesn't have: nobody can send them afterwards. */
  silent_tills: Type.Optional(Type.Array(Type.Object({ outlet_name: Type.String(), count: Type.Integer() }))),
  /** What the server wants to see before it deletes anything. */
  proof: Type.Optional(OneOf(['password', 'code', 'pin'])),
});
export type DeletionPreview = Static<typeof DeletionPreview>;

/** An account shows its password, or a code if it has none; whoever came in with a PIN shows that. */
export const DeleteAccount = Type.Object({
  pin: Type.Optional(Type.String({ maxLength: 20 })),
  current_password: Type.Optional(Type.String({ maxLength: 200 })),
  ...CodeProof.properties,
});
export type DeleteAccount = Static<typeof DeleteAccount>;
