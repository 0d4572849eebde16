type KeyFiguresProps = { figures: { name: string; text: string }[] };

/** The key figures at the top of a page. */
export const KeyFigures = ({ figures }: KeyFiguresProps) => (
  <dl className="card sums">
    {figures.map(({ name, text }) => (
      <div key={name}>
        <dt>{name}</dt>
        <dd>{text}</dd>
      </div>
    ))}
  </dl>
);
