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
  /** "client:secret" in Base64, for the token service. */
  oauthClient: process.env.EXPO_PUBLIC_OAUTH_CLIENT ?? '',
  /** The initialisation vector of encrypted form fields: eight digits. */
  fieldVector: process.env.EXPO_PUBLIC_FIELD_VECTOR ?? '',
  /** The platform's RSA key for reading passwords: a PEM text, or its Base64 part alone. */
  readingKey: process.env.EXPO_PUBLIC_READING_KEY ?? '',
  /** The service that shows office documents as web pages, and the app's account number there. */
  officePreview: () => process.env.EXPO_PUBLIC_OFFICE_PREVIEW || `${school()}/pages/office/`,
  officeAccount: process.env.EXPO_PUBLIC_OFFICE_ACCOUNT ?? '',
  /** The instant-messaging service that delivers events, and the app's number there. */
  imService: () => process.env.EXPO_PUBLIC_IM_SERVICE || `${school().replace(/^http/, 'ws')}/im`,
  imApp: Number(process.env.EXPO_PUBLIC_IM_APP) || undefined,
  /** The maker's AI service, and the service that says how to use it. */
  aiService: () => process.env.EXPO_PUBLIC_AI_SERVICE || school(),
  configService: () => process.env.EXPO_PUBLIC_CONFIG_SERVICE || school(),
  /** Host of a test deployment, which is then used for every school. Empty in builds for users. */
  testHost: process.env.EXPO_PUBLIC_TEST_HOST ?? '',
  /** Code of the entry in the list of schools that stands for people of other institutions. */
  otherSchool: process.env.EXPO_PUBLIC_OTHER_SCHOOL ?? '',
  /** The app's key at the service that offers patches. */
  patchKey: {
    android: process.env.EXPO_PUBLIC_PATCH_KEY_ANDROID ?? '',
    ios: process.env.EXPO_PUBLIC_PATCH_KEY_IOS ?? '',
  },
};
