type Setters<S> = { [K in keyof S & string as `set${Capitalize<K>}`]: (value: S[K]) => void }

/** One setter per field, named `set` + Field, each replacing exactly that field. */
export function setters<S extends object>(state: () => S): Setters<S> {
  return Object.fromEntries(
    Object.keys(state()).map(key => [
      'set' + key.charAt(0).toUpperCase() + key.slice(1),
      function (this: Record<string, unknown>, value: unknown) {
        this[key] = value
      },
    ]),
  ) as Setters<S>
}
