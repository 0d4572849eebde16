const { EXPO_PUBLIC_SCHOOL: school, PATCH_SERVICE: url, PATCH_CERTIFICATE: codeSigningCertificate } = process.env;

/** Checks the settings, and adds the service that offers patches to `app.json`. */
module.exports = ({ config }) => {
  if (school && !/^https?:\/\/\S*[^\s/"']$/.test(school)) {
    throw new Error(
      `EXPO_PUBLIC_SCHOOL is ${school}, but must be like https://school.example.edu: without quotes, blanks or a slash at its end`,
    );
  }
  if (!url) return config;
  // Without the certificate, phones would run the code of whoever answers.
  if (!codeSigningCertificate) throw new Error('PATCH_SERVICE needs PATCH_CERTIFICATE');
  return {
    ...config,
    runtimeVersion: { policy: 'appVersion' },
    updates: {
      url,
      codeSigningCertificate,
      codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
      // The app itself asks for patches, and offers them to its user.
      checkAutomatically: 'ON_ERROR_RECOVERY',
    },
  };
};
