/** The host that serves the list of schools; in a browser, by default, the one that served the app. */
const school = () => process.env.EXPO_PUBLIC_SCHOOL || globalThis.location?.origin || '';

/**
 * What a build can set; README says what each does.
 * The bundler replaces only names that stand here in full, so none may be built from parts.
 */
export const settings = {
  school,
  userAgreement: () => process.env.EXPO_PUBLIC_USER_AGREEMENT || `${school()}/pages/agreement`,
  privacyPolicy: () => process.env.EXPO_PUBLIC_PRIVACY_POLICY || `${school()}/pages/privacy`,
  /** "client:secret" in Base64, as the school's token service knows the app. */
  oauthClient: process.env.EXPO_PUBLIC_OAUTH_CLIENT ?? '',
  /** Eight digits that the school's servers use to decrypt form fields. */
  fieldVector: process.env.EXPO_PUBLIC_FIELD_VECTOR ?? '',
  /** Code of the entry in the list of schools that stands for people of other institutions. */
  otherSchool: process.env.EXPO_PUBLIC_OTHER_SCHOOL ?? '',
};
