type Setters<S> = { [K in keyof S & string as `set${Capitalize<K>}`]: (value: S[K]) => void }

/** Returns a setter for each field of a store, such as `setRoomId` for `roomId`. It replaces the value of this field. */
export function createSetters<S extends object>(state: () => S): Setters<S> {
  return Object.fromEntries(
    Object.keys(state()).map(key => [
      'set' + key.charAt(0).toUpperCase() + key.slice(1),
      function (this: Record<string, unknown>, value: unknown) {
        this[key] = value
      },
    ]),
  ) as Setters<S>
}
