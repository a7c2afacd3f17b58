/** The server's limit. Written again here, since its module would bring all schemas into the till. */
export const PASSWORD_MIN_LENGTH: typeof import('@meradin/wire/session/auth').PASSWORD_MIN_LENGTH = 8;
