/**
 * Sets the address and loads the app configuration in a module registry of its own, so its code
 * runs again each time; the returned function lets `expect` catch what that throws.
 */
const configure = (school: string) => () => {
  process.env.EXPO_PUBLIC_SCHOOL = school;
  jest.isolateModules(() => require('../app.config')({ config: {} }));
};

test.each(['', 'https://school.example.edu', 'http://192.168.1.20:8080'])(
  'builds an app for the school at "%s"',
  (school) => {
    expect(configure(school)).not.toThrow();
  },
);

test.each([
  'school.example.edu',
  'https://',
  'https://school.example.edu/',
  'https://school.example.edu ',
  '"https://school.example.edu"',
])('says that "%s" is no address of a school', (school) => {
  expect(configure(school)).toThrow(`EXPO_PUBLIC_SCHOOL is ${school}, but`);
});
