/**
 * Shows names with their texts as a definition list; a name is also the React key, so names must
 * differ.
 */
type SumsProps = { sums: { name: string; text: string }[] };

/** What a page tells first. */
export const Sums = ({ sums }: SumsProps) => (
  <dl className="card sums">
    {sums.map(({ name, text }) => (
      <div key={name}>
        <dt>{name}</dt>
        <dd>{text}</dd>
      </div>
    ))}
  </dl>
);
