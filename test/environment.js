const NodeEnvironment = require('./plain');
// Here, outside the tests' own world, the school runs on an ordinary Node.
const { startSchool } = require('../school/server');
const exit = () => process.exit();

/** The environment of a phone, with a school of its own for each test file, at the address `SCHOOL`. */
module.exports = class PhoneEnvironment extends NodeEnvironment {
  customExportConditions = ['require', 'react-native'];

  async setup() {
    await super.setup();
    // The school's open port would keep a worker alive after somebody ended its run. Between two files nobody may
    // listen: that would keep it alive, too.
    process.on('disconnect', exit);
    // What the app still waits for when the tests are over comes to nothing, and keeps nobody alive either.
    for (const name of ['setTimeout', 'setInterval']) {
      const start = this.global[name];
      this.global[name] = (run, ...rest) => start((...args) => this.isOver || run(...args), ...rest).unref();
    }
    this.school = await startSchool({ control: true });
    this.global.process.env.EXPO_PUBLIC_SCHOOL = `http://localhost:${this.school.port}`;
  }

  async teardown() {
    this.isOver = true;
    await this.school?.close();
    process.off('disconnect', exit);
    await super.teardown();
  }
};
