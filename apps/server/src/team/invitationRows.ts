import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { Role } from '@meradin/wire/team/users';
import Type from 'typebox';
import { table } from '../core/store/table.ts';

/** People who were asked to join the business and haven't yet. */
export const invitations = table(
  'invitations',
  Type.Object({
    id: Id,
    display_name: Type.String(),
    role: Role,
    email: Nullable(Type.String()),
    phone_e164: Nullable(Type.String()),
    invited_by: IdOf('users'),
    created_at: Time,
    expires_at: Time,
  }),
);
