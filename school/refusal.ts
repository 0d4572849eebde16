/** Thrown by a row that says no. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}
export const refuse = (code: number, message: string): never => {
  throw new Refusal(code, message);
};
